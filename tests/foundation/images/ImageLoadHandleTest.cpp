/*
 * Steps an ImageLoadHandle through loads whose answers the test gives by hand, in an order of its
 * choice. FakePictures records what was asked for and what is pinned, so the tests can check that
 * late or cancelled answers neither change the image nor leave a pin behind.
 */
#include "engine/frames/FrameLoop.h"
#include "tests/support/FakePictures.h"

#include <gtest/gtest.h>

namespace {
struct ImageLoadHandleTest : testing::Test
{
    void Load(const QString& link, const QString& fallback = {})
    {
        Forget(handle.Load(&image, link, "playerPhotos", fallback));
    }
    // The index counts the requests made, not the calls to Load, since an empty link asks for
    // nothing. The frames that follow let the waiting load go on.
    void Answer(std::size_t index, bool isLoaded)
    {
        pictures.answers.at(index)->TryComplete(isLoaded);
        frames.Advance(0.1);
    }

    FrameLoop frames;
    FakePictures pictures;
    ImageElement image;
    ImageLoadHandle handle;
};
}

TEST_F(ImageLoadHandleTest, APictureAppearsWhenItIsThere)
{
    Load(":/faces/1.svg");
    EXPECT_FALSE(image.IsActive()) << "nobody sees the last card's face";
    Answer(0, true);
    EXPECT_TRUE(image.IsActive());
    EXPECT_EQ(image.Source(), ":/faces/1.svg");
    EXPECT_EQ(pictures.pinned.size(), 1);
    // Cancelling gives up the pin but leaves the picture on show.
    handle.Cancel();
    EXPECT_TRUE(pictures.pinned.isEmpty());
    EXPECT_TRUE(image.IsActive());
}

TEST_F(ImageLoadHandleTest, WithoutAPictureItsFallbackIsShownOrNothing)
{
    Load("", ":/cards/player.svg");
    EXPECT_EQ(image.Source(), ":/cards/player.svg");
    EXPECT_TRUE(pictures.asked.isEmpty());
    Load("");
    EXPECT_FALSE(image.IsActive());

    Load("gone", ":/cards/player.svg");
    Answer(0, false);
    EXPECT_EQ(pictures.asked.size(), 1);
    EXPECT_TRUE(image.IsActive());
    EXPECT_EQ(image.Source(), ":/cards/player.svg");
}

TEST_F(ImageLoadHandleTest, OnlyTheNewestLoadTouchesTheImage)
{
    Load("first", ":/cards/player.svg");
    Load("second");
    // Answered in reverse order, so the older load comes back last and must be ignored.
    Answer(1, true);
    Answer(0, true);
    EXPECT_EQ(image.Source(), "second");
    EXPECT_EQ(pictures.pinned, QStringList{"second"});

    Load("third", ":/cards/player.svg");
    handle.Cancel();
    Answer(2, false);
    EXPECT_FALSE(image.IsActive()) << "a cancelled load shows no fallback";
    EXPECT_TRUE(pictures.pinned.isEmpty());
}

TEST_F(ImageLoadHandleTest, AScreenMayGoWhileItsPicturesCome)
{
    {
        ImageElement other;
        // Declared after the image, so the set is destroyed first, while its load is still
        // waiting.
        ImageLoadHandleSet set;
        Forget(set.Load(&other, "face", "playerPhotos", {}));
        // Without an image nothing is requested, hence the single entry in asked.
        Forget(set.Load(nullptr, "face", "playerPhotos", {}));
    }
    EXPECT_EQ(pictures.asked.size(), 1);
    Answer(0, true);
    EXPECT_TRUE(pictures.pinned.isEmpty());
}
