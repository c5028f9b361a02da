/*
 * Checks which links may be opened: http, https in either case and myket pass IsSafeLink, and
 * OpenUrl logs one line for a link it refuses.
 */
#include "foundation/device/Platform.h"
#include "tests/support/LogCapture.h"

#include <gtest/gtest.h>

TEST(PlatformTest, LinksOfTheConfigurationLeadToWebPagesAndToTheStoreOnly)
{
    for (const char* link :
         {"https://t.example/tolvar?x=1", "http://t.example", "HTTPS://t.example", "myket://details?id=game.tolvar"})
        EXPECT_TRUE(IsSafeLink(link)) << link;
    LogCapture log;
    int refused = 0;
    // Backslashes for slashes, a missing scheme or a leading blank are enough for refusal.
    for (const char* link : {"file:///etc/passwd", "javascript:alert(1)", "intent://x#Intent;end", "tel:110", "/bin/sh",
                             "t.example", "https:\\\\t.example", "", " https://t.example"})
    {
        EXPECT_FALSE(IsSafeLink(link)) << link;
        Platform().OpenUrl(link);
        EXPECT_EQ(log.lines.size(), ++refused) << link;
    }
}
