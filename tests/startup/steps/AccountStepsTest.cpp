/*
 * Runs the stored-session and guest login steps of start-up against a fake HTTP layer, and checks
 * what the server is asked, what remains in the session store and when a popup holds start-up
 * back. The fixture wires real services to the fakes; its flags decide how each request is
 * answered. Run starts a step and lets 30 seconds of fake time pass. A test then changes the
 * flags, closes the popup or taps retry, and looks at the counted requests again.
 */
#include "startup/steps/AccountSteps.h"
#include "server/errors/ErrorCatalog.h"
#include "tests/support/FakePlatform.h"
#include "tests/support/ScreenWorld.h"
#include "tests/support/ServerRoad.h"
#include "ui/popups/connection/NoConnectionPopup.h"

#include <gtest/gtest.h>

namespace {
/// Shows nothing, and keeps what it was opened with: a test taps its buttons there.
struct GatePopup : Presenter<PopupViewBase, NoConnectionPopupDataModel>
{
    // Static, so it outlives the fixture and may still hold the model of an earlier test. Tests
    // therefore assert HasActivePopup before they read it.
    static inline NoConnectionPopupDataModel* opened = nullptr;
    void OnInitialize() override { opened = &Model(); }
};

struct AccountStepsTest : testing::Test
{
    AccountStepsTest()
    {
        // Takes the place of the popup registered under this key, so what the gate opens leaves
        // its model in GatePopup::opened.
        screens.registry.Replace<GatePopup>("Popup/NoConnection");
        Container& c = container;
        c.Instance<ISessionStore>(road.store);
        c.Instance<IGameServerClient>(road.client);
        c.Instance(registration);
        c.Instance(onboarding);
        c.Instance(gate);
        c.Instance(screens.popups);
        c.Instance(errorSound);
        c.Instance<IPlatform>(platform);
        c.Instance<IRestLogger>(road.logger);
        // isBroken wins over isRefused. A refused refresh gets 401 and any other session path 409;
        // an accepted one gets the tokens of u-1. Other paths, the health check among them, get an
        // empty object. The flags are read at each request, so flipping them between Run and
        // TapRetry changes the next answer.
        road.http.rule = [this](FakeHttp::Exchange& exchange) {
            if (isBroken)
                exchange.Break(breakage);
            else if (exchange.Path().startsWith("/session/"))
                isRefused ? exchange.Answer("{}", exchange.Path() == "/session/refresh" ? 401 : 409)
                          : exchange.Answer(ServerRoad::Tokens("u-1"));
            else
                exchange.Answer("{}");
        };
    }
    /// Whether the step ended by itself.
    template <class Step = GameServerSessionLoginStartupStep>
    bool Run()
    {
        // Kept in the fixture because the step may still be waiting at a popup when Run returns.
        step = std::make_unique<Step>(container);
        isOver = false;
        // The lambda captures nothing and takes what it needs as parameters: those are kept in the
        // coroutine frame, while captures would vanish with the temporary lambda at the end of
        // this statement.
        Forget([](StartupStepBase& step, bool* isOver) -> Task<> {
            EXPECT_TRUE(co_await step.RunSelfAsync()); // Nothing here stops start-up.
            *isOver = true;
        }(*step, &isOver));
        // False afterwards means that the step is still waiting, not that it failed.
        road.frames.Advance(30);
        return isOver;
    }
    void TapRetry()
    {
        // Needs an opened popup. The frames that follow carry out what the tap has begun.
        Forget(GatePopup::opened->OnRetryAsync());
        road.frames.Advance(30);
    }
    int Refreshes() const { return road.http.Count("/session/refresh"); }

    // The order of these members matters: services take references to members declared above them,
    // and the step, being last, is destroyed before the container and everything it uses.
    ScreenWorld screens;
    ServerRoad road;
    bool isBroken = false;
    HttpOutcome breakage = HttpOutcome::ConnectionError;
    bool isRefused = false;
    bool isOver = false;
    FakePlatform platform;
    PhoneNumberParser phones;
    OnboardingStatus onboarding{road.preferences};
    DeviceIdProvider device{road.preferences};
    DeviceAuthenticator authenticator{road.client, device, road.logger};
    TolvarStoreTargetSelector stores;
    RegistrationGameServerApi api{road.services, device, authenticator, stores};
    PlayerProfileGameServerApi profiles{road.services, road.paid};
    RegistrationService registration{api, profiles, device, onboarding, road.logger};
    ConnectivityGate gate{road.connectivity, screens.popups, platform, road.logger};
    FakeLogger sounds; // Without a catalogue each sound is a complaint.
    AudioService audio{AudioMixerConfig(screens.output), screens.clips, sounds, road.random};
    ErrorSoundPlayer errorSound{audio, screens.sounds};
    Container container;
    std::unique_ptr<StartupStepBase> step;
};
}

TEST_F(AccountStepsTest, OnlyASessionThatNeedsItIsTakenToTheServer)
{
    EXPECT_TRUE(Run()); // none stored
    road.SignIn();
    EXPECT_TRUE(Run()); // a valid one of a player without a club
    // Covers both runs above: neither a missing session nor a valid one costs a request.
    EXPECT_TRUE(road.http.exchanges.empty());
    road.SignIn(-1, -1);
    EXPECT_TRUE(Run()); // By this phone's clock both tokens are over. The server knows better.
    EXPECT_EQ(Refreshes(), 1);
    EXPECT_TRUE(road.store.Load());
    road.SignIn(-1, -1);
    isRefused = true;
    EXPECT_TRUE(Run());
    // Counted over the whole test, so the successful refresh before did not ask for a new session.
    // Here the refresh gets 401, the one attempt at a new session gets 409, and the stored one
    // stays.
    EXPECT_EQ(road.http.Count("/session/custom"), 1);
    EXPECT_TRUE(road.store.Load());
}

TEST_F(AccountStepsTest, ALostNetworkCostsOneWaitAndOneMoreRefresh)
{
    isBroken = true;
    for (const HttpOutcome outcome : {HttpOutcome::ConnectionError, HttpOutcome::TimedOut})
    {
        breakage = outcome;
        // A session that has to be refreshed, so the step must go to the network.
        road.SignIn(-1);
        const int before = Refreshes();
        EXPECT_FALSE(Run());
        // One try may send more than one refresh, so the number is measured, not assumed. If a try
        // sends three, the total below must be six.
        const int ofOneTry = Refreshes() - before;
        EXPECT_GE(ofOneTry, 1);
        ASSERT_TRUE(screens.popups.HasActivePopup());
        // Closing the popup ends the wait without a tap on retry. The step tries once more, fails
        // again as the network is still broken, and ends without a second popup.
        screens.popups.TryCloseActive();
        road.frames.Advance(30);
        EXPECT_TRUE(isOver);
        EXPECT_EQ(Refreshes() - before, 2 * ofOneTry);
        EXPECT_FALSE(screens.popups.HasActivePopup());
        EXPECT_TRUE(road.store.Load()); // for the next start
    }
}

TEST_F(AccountStepsTest, ALostNetworkCostsOneWaitAndOneMoreRestore)
{
    road.SignIn();
    onboarding.MarkOnboarded();
    isBroken = true;
    EXPECT_FALSE(Run());
    // Nothing was sent before Run in this test, so the size is the cost of a single try.
    const std::size_t ofOneTry = road.http.exchanges.size();
    EXPECT_GE(ofOneTry, 1u);
    screens.popups.TryCloseActive();
    road.frames.Advance(30);
    EXPECT_EQ(road.http.exchanges.size(), 2 * ofOneTry);
    EXPECT_TRUE(isOver);
    EXPECT_FALSE(screens.popups.HasActivePopup());
}

TEST_F(AccountStepsTest, AfterARefusedRefreshTheSessionStaysUntilANewOneHasCome)
{
    road.SignIn(-1);
    isRefused = true;
    EXPECT_TRUE(Run());
    EXPECT_EQ(Refreshes(), 1);
    ASSERT_TRUE(road.store.Load());
    // Still expired, so this is the old session and not a replacement.
    EXPECT_TRUE(road.store.Load()->IsExpired());
}

TEST_F(AccountStepsTest, ASessionThatNobodyKnowsIsReplacedAndNeverJustThrownAway)
{
    road.SignIn();
    onboarding.MarkOnboarded();
    // Every path is refused, the one that hands out new sessions too, so no replacement can be had
    // and u-1 must stay.
    road.http.rule = [](FakeHttp::Exchange& e) { e.Answer("a gateway", 401); };
    EXPECT_TRUE(Run());
    ASSERT_TRUE(road.store.Load());
    EXPECT_EQ(road.store.Load()->UserId, "u-1");
    // Now a new session can be had while the rest still answers 401, so u-2 takes the place of
    // u-1.
    road.http.rule = [](FakeHttp::Exchange& e) {
        e.Path() == "/session/custom" ? e.Answer(ServerRoad::Tokens("u-2")) : e.Answer("who?", 401);
    };
    EXPECT_TRUE(Run());
    EXPECT_EQ(road.store.Load()->UserId, "u-2");
    // The same refusal told in the body, as an UNAUTHENTICATED error and without a 401, must lead
    // to a new session as well.
    road.http.rule = [](FakeHttp::Exchange& e) {
        e.Answer(e.Path() == "/session/custom"
                     ? ServerRoad::Tokens("u-3")
                     : R"({"__error":{"code":"UNAUTHENTICATED","key":"auth.login_required"}})");
    };
    EXPECT_TRUE(Run());
    EXPECT_EQ(road.store.Load()->UserId, "u-3");
}

TEST_F(AccountStepsTest, AGuestIsAskedForATapAndSignedInWhenTheNetworkIsBack)
{
    // Counts health checks apart from the other requests, to tell a probe from a sign-in attempt.
    const auto probes = [&] { return road.http.Count(QUrl(road.endpoint.HealthCheckUrl()).path()); };
    isBroken = true;
    EXPECT_FALSE(Run<GuestLoginStartupStep>());
    ASSERT_TRUE(screens.popups.HasActivePopup());
    EXPECT_EQ(GatePopup::opened->Title, ConnectivityGate::GATE_TITLE);
    const std::size_t asked = road.http.exchanges.size();
    const int probed = probes();
    road.frames.Advance(300);
    EXPECT_EQ(road.http.exchanges.size(), asked) << "the gate waits for the player";
    TapRetry();
    EXPECT_EQ(probes(), probed + 1);
    // One more request in all, and it is the probe: while that fails, the sign-in itself is not
    // tried again.
    EXPECT_EQ(road.http.exchanges.size(), asked + 1);
    EXPECT_TRUE(screens.popups.HasActivePopup());

    isBroken = false;
    // The probe succeeds this time, so the same tap leads on to the sign-in and closes the popup.
    TapRetry();
    EXPECT_EQ(probes(), probed + 2);
    EXPECT_FALSE(screens.popups.HasActivePopup());
    EXPECT_TRUE(isOver);
    EXPECT_EQ(road.store.Load()->UserId, "u-1");
    // A lost network is shown by the popup alone; the error sound is for refusals, as the next
    // test shows.
    EXPECT_EQ(sounds.Count("PlaySfx"), 0);

    const std::size_t before = road.http.exchanges.size();
    EXPECT_TRUE(Run<GuestLoginStartupStep>());
    EXPECT_EQ(road.http.exchanges.size(), before) << "the session is still good";
}

TEST_F(AccountStepsTest, ARefusedGuestHearsAndReadsWhyUntilHeIsLetIn)
{
    isRefused = true;
    EXPECT_FALSE(Run<GuestLoginStartupStep>());
    ASSERT_TRUE(screens.popups.HasActivePopup());
    EXPECT_EQ(sounds.Count("PlaySfx"), 1);
    EXPECT_EQ(GatePopup::opened->Title, GuestLoginStartupStep::FAILURE_TITLE);
    // The 409 given by the fixture's rule reaches the player as the guest conflict message.
    EXPECT_EQ(GatePopup::opened->Body, ErrorCatalog::ToMessage(GameServerError::Client("client.guest_conflict")));
    // isRefused is still set, but isBroken is looked at first, so this retry fails on the network
    // instead.
    isBroken = true;
    TapRetry();
    EXPECT_TRUE(screens.popups.HasActivePopup());
    // The fake platform only counts the quit, so the step is still waiting and can be retried
    // below.
    GatePopup::opened->OnExit();
    EXPECT_EQ(platform.quits, 1);
    isBroken = isRefused = false;
    TapRetry();
    EXPECT_FALSE(screens.popups.HasActivePopup());
    EXPECT_TRUE(isOver);
}
