/*
 * Checks that player pictures arrive from a server and can later be shown without it. A guest logs
 * in to a server process, collects the cards page by page and renders sixty of them, while a
 * downloader stores pictures in a temporary folder. Rendering again must keep them on view. Then
 * the server is killed and a new downloader over the same folder has to fill the list with no
 * request at all.
 */
#include "foundation/images/TextureDownloader.h"
#include "services/cards/PlayerCardService.h"
#include "tests/support/Picture.h"
#include "tests/support/RealRoad.h"
#include "ui/ScreensInstaller.h"
#include "ui/common/FeaturedPlayersView.h"

#include <QTest>

namespace {
/// What the phone does when it is out of reach.
class NoNetwork : public IHttp
{
public:
    // Answers at once with an empty reply and counts the call, so the test can prove that nobody
    // asked.
    Task<HttpReply> SendAsync(HttpRequest, CancellationToken) override
    {
        ++asked;
        return Done(HttpReply());
    }
    bool IsInternetReachable() const override { return false; }
    int asked = 0;
};

TEST(RemotePicturesTest, SixtyCardsFillFromTheServerAndOpenWithoutItAfterARestart)
{
    FrameLoop frames;
    ServerProcess server{TOLVAR_SERVER};
    RealRoad road(server.Url());
    ASSERT_TRUE(road.Wait(road.Get<RegistrationService>().GuestLoginAsync()).IsSuccess());
    std::vector<PlayerCardPointer> cards;
    PlayerListFilter filter;
    filter.CollectionId = 1;
    // The page number rises after each answer. An empty page ends the test, which would otherwise
    // ask forever; the last page may bring more than sixty.
    for (; cards.size() < 60; ++filter.Page)
    {
        const auto page = road.Wait(road.Get<PlayerCardService>().ListPlayersAsync(filter, {}));
        ASSERT_FALSE(page.Items.empty());
        for (const PlayerCardModel& card : page.Items)
            cards.push_back(std::make_shared<PlayerCardModel>(card));
    }

    ScreensInstaller::InstallBindings(road.container);
    Stage stage;
    QQuickItem* sheet = stage.Load(QUrl::fromLocalFile(TOLVAR_SOURCE "/tests/gallery/Sixty.qml"));
    LayOutRightToLeft(sheet);
    auto* view = sheet->findChild<FeaturedPlayersView*>("cards");
    // Counts a card only if its image element is active and holds a picture, so an empty frame
    // does not pass for a shown one.
    const auto shown = [view] {
        int count = 0;
        for (const QQuickItem* card : view->playersContainer->childItems())
            if (const auto* element = qobject_cast<const PlayerElement*>(card))
                count += element->playerImage->IsActive() && !element->playerImage->Image().isNull();
        return count;
    };

    const QTemporaryDir install;
    std::optional<TextureDownloader> downloader(std::in_place, road.http, install.path());
    view->Render(cards, 60);
    // Nothing has been fetched yet, so the sixty awaited next must have come in after Render.
    EXPECT_EQ(shown(), 0);
    EXPECT_TRUE(RunUntil([&] { return shown() == 60; }, 20)) << shown();
    stage.Save("sixty-cards");
    view->Render(cards, 60);
    EXPECT_EQ(shown(), 60) << "a list that fills anew must not flash";

    server.Kill();
    // The first downloader goes with what it held, while the folder stays for the next one.
    downloader.reset();
    NoNetwork nothing;
    downloader.emplace(nothing, install.path());
    view->Render(cards, 60);
    EXPECT_TRUE(RunUntil([&] { return shown() == 60; }, 20)) << shown();
    EXPECT_EQ(nothing.asked, 0);
}
}
