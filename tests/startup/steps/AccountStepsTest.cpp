#include "startup/steps/AccountSteps.h"
#include "tests/support/FakePlatform.h"
#include "tests/support/ScreenWorld.h"
#include "tests/support/ServerRoad.h"

#include <gtest/gtest.h>

namespace {
struct SessionLoginTest : testing::Test
{
    SessionLoginTest()
    {
        screens.registry.Add<PresenterBase>("Popup/NoConnection");
        Container& c = container;
        c.Instance<ISessionStore>(road.store);
        c.Instance<IGameServerClient>(road.client);
        c.Instance(registration);
        c.Instance(onboarding);
        c.Instance(gate);
        c.Instance<IRestLogger>(road.logger);
        road.http.rule = [this](FakeHttp::Exchange& exchange) {
            if (isBroken)
                exchange.Break();
            else if (exchange.Path() == "/session/refresh")
                isRefused ? exchange.Answer("{}", 401) : exchange.Answer(ServerRoad::Tokens("u-1"));
            else
                exchange.Answer("{}");
        };
    }
    bool Run()
    {
        step.emplace(container);
        bool isOver = false;
        Forget([](GameServerSessionLoginStartupStep& step, bool* isOver) -> Task<> {
            EXPECT_TRUE(co_await step.RunSelfAsync()); // Nothing here stops start-up.
            *isOver = true;
        }(*step, &isOver));
        road.frames.Advance(30);
        over = isOver;
        return isOver;
    }
    int Refreshes() const { return road.http.Count("/session/refresh"); }

    ScreenWorld screens;
    ServerRoad road;
    bool isBroken = false;
    bool isRefused = false;
    bool over = false;
    FakePlatform platform;
    PhoneNumberParser phones;
    OnboardingStatus onboarding{road.preferences};
    DeviceIdProvider device{road.preferences};
    DeviceAuthenticator authenticator{road.client, device, road.logger};
    TolvarStoreTargetSelector stores;
    RegistrationGameServerApi api{road.services, device, authenticator, stores};
    PlayerProfileGameServerApi profiles{road.services};
    RegistrationService registration{api, profiles, device, onboarding, road.logger};
    ConnectivityGate gate{road.connectivity, screens.popups, platform, road.logger};
    Container container;
    std::optional<GameServerSessionLoginStartupStep> step;
};
}

TEST_F(SessionLoginTest, OnlyASessionThatNeedsItIsTakenToTheServer)
{
    EXPECT_TRUE(Run()); // none stored
    road.SignIn();
    EXPECT_TRUE(Run()); // a valid one of a player without a club
    EXPECT_TRUE(road.http.exchanges.empty());
    road.SignIn(-1, -1);
    EXPECT_TRUE(Run()); // both tokens are over
    EXPECT_TRUE(road.http.exchanges.empty());
    EXPECT_FALSE(road.store.Load());
}

TEST_F(SessionLoginTest, ALostNetworkCostsOneWaitAndOneMoreRefresh)
{
    road.SignIn(-1);
    isBroken = true;
    EXPECT_FALSE(Run());
    const int ofOneTry = Refreshes();
    EXPECT_GE(ofOneTry, 1);
    ASSERT_TRUE(screens.popups.HasActivePopup());
    screens.popups.TryCloseActive();
    road.frames.Advance(30);
    EXPECT_EQ(Refreshes(), 2 * ofOneTry);
    EXPECT_FALSE(screens.popups.HasActivePopup());
    EXPECT_TRUE(road.store.Load()); // for the next start
}

TEST_F(SessionLoginTest, ARefusedRefreshEndsTheSession)
{
    road.SignIn(-1);
    isRefused = true;
    EXPECT_TRUE(Run());
    EXPECT_EQ(Refreshes(), 1);
    EXPECT_FALSE(road.store.Load());
}
