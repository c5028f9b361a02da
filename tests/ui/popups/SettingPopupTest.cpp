/*
 * Drives the settings popup over services that share one in-memory preference store, with a fake
 * config and a fake platform bound beside them. The constructor binds these and shows a page
 * first; Open then builds the popup, lets its opening run and finds its view. A test therefore
 * sets settings, links and session before Open, taps the view's controls, and reads the outcome
 * from the settings, the log or the platform's list of opened addresses.
 */
#include "ui/popups/settings/SettingPopup.h"
#include "tests/support/FakeConfig.h"
#include "tests/support/FakePlatform.h"
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"

namespace {
struct SettingPopupTest : testing::Test, ScreenStage
{
    SettingPopupTest()
    {
        world.container.Instance(settings);
        world.container.Instance(config.service);
        world.container.Instance<IRestLogger>(world.logger);
        world.container.Instance<ISessionStore>(sessions);
        world.container.Instance<IPlatform>(platform);
        ScreensInstaller::InstallBindings(world.container);
        ShowSomePage();
    }
    SettingPopupView* Open()
    {
        Forget(world.popups.ShowAsync(SettingPopupBuilder().Build()));
        Pass(0.8);
        return Find<SettingPopupView>();
    }
    // Members are built in the order they are declared, so the store must stand before the
    // settings and sessions that take it.
    MemoryPreferences preferences;
    SettingsService settings{preferences, world.logger};
    SessionStore sessions{preferences};
    FakeConfig config;
    FakePlatform platform;
};
}

TEST_F(SettingPopupTest, SwitchesShowWhatIsSetAndChangeItOnlyByATap)
{
    settings.SetSfx(false);
    int changes = 0;
    // Subscribed before the popup opens, so a toggle that reported a change while being filled in
    // would already show in the count.
    const Subscription heard = settings.MusicChanged.Subscribe([&](bool) { ++changes; });
    SettingPopupView* view = Open();
    ASSERT_TRUE(view);
    EXPECT_TRUE(view->musicToggle->IsOn());
    EXPECT_FALSE(view->sfxToggle->IsOn());
    EXPECT_EQ(changes, 0);
    Tap(view->musicToggle);
    EXPECT_EQ(changes, 1);
    EXPECT_FALSE(settings.MusicEnabled());
    EXPECT_FALSE(view->telegramButton->IsInteractable());
    EXPECT_EQ(world.logger.Count("Config 'links.social_links' missing"), 3);
    Tap(view->closeButton);
    Pass(0.5);
    EXPECT_FALSE(world.popups.HasActivePopup());
}

TEST_F(SettingPopupTest, AChannelOpensWithWhatSupportNeedsToKnow)
{
    config.Set(
        R"({"links":{"social_links":{"telegram":"https://t.example/a","bale":"https://b.example/?x=1","eita":""}}})");
    // The user id holds an ampersand on purpose: it must reach the address as %26, or it would
    // split the query in two.
    GameServerSession session;
    session.AuthToken = "token";
    session.UserId = "u&1";
    sessions.Save(std::make_shared<GameServerSession>(session));
    SettingPopupView* view = Open();
    ASSERT_TRUE(view);
    Save("settings");
    Tap(view->telegramButton);
    Tap(view->baleButton);
    Tap(view->eitaButton);
    // The first link has no query and gets a question mark, the second already has x=1 and goes on
    // with an ampersand. The empty third link opens nothing and is only logged.
    EXPECT_EQ(platform.opened, (QStringList{"https://t.example/a?userId=u%261&deviceName=Model%207",
                                            "https://b.example/?x=1&userId=u%261&deviceName=Model%207"}));
    EXPECT_EQ(world.logger.Count("Channel URL 'eita' empty"), 1);
}
