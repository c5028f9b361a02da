/*
 * Tests the way from a typed phone number to a signed-in, registered club, along with guest
 * sessions, their recovery and renewal, and the saved player state. AccountsTest joins the account
 * classes to a ServerRoad whose fake HTTP layer answers by a rule. A test fills replies, flips
 * linkKnown or swaps the whole rule, runs a call through Get, and then looks at the stored
 * session, the device, the log and the requests sent. What one call leaves in the session store
 * and preferences is the starting point of the next, so the order of calls within a test matters.
 */
#include "server/accounts/RegistrationService.h"
#include "tests/support/ServerRoad.h"

#include <gtest/gtest.h>

TEST(PhoneNumberParserTest, ReadsWhatPlayersType)
{
    struct Case
    {
        const char *typed, *national, *error;
    };
    const PhoneNumberParser parser;
    // Persian and Arabic digits are read like Latin ones, outer spaces are dropped, and +98 or a
    // bare leading 9 turns into the national form with 0. So "+98" and ten digits give
    // 09121234567, but +98 followed by that 0 is refused, as is 0098. A space between digits has
    // an error key of its own.
    for (const Case& c : {Case{" ۰۹۱۲۱۲۳۴۵۶۷ ", "09121234567", ""}, Case{"9121234567", "09121234567", ""},
                          Case{"+98٩121234567", "09121234567", ""}, Case{"", "", "client.validation.phone_format"},
                          Case{"+9809121234567", "", "client.validation.phone_format"},
                          Case{"0912 1234567", "", "client.validation.phone_digits"},
                          Case{"00989121234567", "", "client.validation.phone_format"}})
    {
        const Result<PhoneNumber> result = parser.Parse(c.typed);
        // Both sides are read in each case: a refused number leaves an empty value, an accepted
        // one an empty error key.
        EXPECT_EQ(result.Value().National, c.national) << c.typed;
        EXPECT_EQ(result.Error().Key, c.error) << c.typed;
    }
    EXPECT_EQ(parser.Parse("09121234567").Value().E164, "+989121234567");
    // The last four digits are shown only when there are more than four, or the mask would give
    // away the whole number.
    EXPECT_EQ(PhoneNumberParser::Mask("1234"), "***");
    EXPECT_EQ(PhoneNumberParser::Mask("12345"), "***2345");
}

namespace {
struct AccountsTest : testing::Test
{
    // The server of these tests. "/rpc/auth_login" is answered with replies["auth_login"]; an
    // operation without an entry gets 404, and tests use that to let a single step fail. A guest
    // sign-in gives u-guest, a device sign-in u-phone, so the stored user id tells which way was
    // taken.
    AccountsTest()
    {
        road.http.rule = [this](FakeHttp::Exchange& e) {
            if (e.Path().startsWith("/rpc/") && replies.contains(e.Path().mid(5)))
                return e.Answer(replies[e.Path().mid(5)]);
            if (e.Path() == "/session/custom")
                return e.Answer(ServerRoad::Tokens("u-guest"));
            if (e.Path() == "/session/device")
                return linkKnown ? e.Answer(ServerRoad::Tokens("u-phone")) : e.Answer("no", 404);
            e.Answer("no", 404);
        };
    }
    static QByteArray LoginReply(const QString& user, bool linked, const QString& token)
    {
        return WriteJson({{"userId", user}, {"token", token}, {"deviceLinked", linked}, {"accountType", "registered"}});
    }
    template <class T>
    T Get(Task<T> task)
    {
        return road.Get(task, 0.3);
    }

    // Members are initialised from top to bottom and each may use the ones above it, as phone uses
    // parser and registration uses api and profile. Keep that order.
    ServerRoad road;
    // The rule reads this and linkKnown at each request, so a test can change them between two
    // calls.
    std::map<QString, QByteArray> replies;
    bool linkKnown = true;
    PhoneNumberParser parser;
    PhoneNumber phone = parser.Parse("09121234567").Value();
    DeviceIdProvider device{road.preferences};
    DeviceAuthenticator authenticator{road.client, device, road.logger};
    GuestSessionRecovery recovery{authenticator, road.store, device, road.logger};
    TolvarStoreTargetSelector storeTarget;
    RegistrationGameServerApi api{road.services, device, authenticator, storeTarget};
    PlayerProfileGameServerApi profile{road.services, road.paid};
    OnboardingStatus onboarding{road.preferences};
    RegistrationService registration{api, profile, device, onboarding, road.logger};
};
}

TEST_F(AccountsTest, ACodeOnItsWayIsRememberedAndNeverLocksLongerThanAgreed)
{
    OtpSessionStore otp(road.preferences, parser);
    EXPECT_EQ(otp.ResendRemaining(), 0);
    // A lifetime of 0 and a wait of -3 are no use, so 300 and 60 seconds take their place: ten
    // seconds later 290 and 50 are left.
    otp.Start(phone, {.OtpTtlSeconds = 0, .CooldownSeconds = -3});
    road.frames.Advance(10);
    EXPECT_NEAR(otp.CodeRemaining(), 290, 0.1);
    EXPECT_NEAR(otp.ResendRemaining(), 50, 0.1);
    EXPECT_EQ(otp.Phone(), phone);
    // The clock goes back by a day, 86400000 milliseconds. The wait is held at its full 60 seconds
    // and doesn't grow by that day.
    road.frames.SetWallTime(ServerRoad::start - 86400000);
    EXPECT_EQ(otp.ResendRemaining(), 60);
    otp.Clear();
    EXPECT_FALSE(otp.Phone());
}

TEST_F(AccountsTest, AnUnknownDeviceLinkIsForgottenAndTheOwnAccountOpensInTheSameCall)
{
    device.SetLinkedToAccount(true);
    EXPECT_TRUE(Get(registration.GuestLoginAsync()).IsSuccess());
    EXPECT_EQ(road.store.Load()->UserId, "u-phone");
    linkKnown = false;
    // Now everything gets 404, the guest sign-in too. That says nothing about the link, so it has
    // to survive.
    const auto server = std::exchange(road.http.rule, [](FakeHttp::Exchange& e) { e.Answer("no", 404); });
    EXPECT_FALSE(Get(registration.GuestLoginAsync()).IsSuccess());
    EXPECT_TRUE(device.IsLinkedToAccount()) << "that was a gateway without its server";
    linkKnown = true;
    bool isGateway = false;
    // The first request and every second one after it get 404, the others reach the server. One
    // 404 must not cost the player his account.
    road.http.rule = [&](FakeHttp::Exchange& e) { (isGateway = !isGateway) ? e.Answer("no", 404) : server(e); };
    EXPECT_TRUE(Get(registration.GuestLoginAsync()).IsSuccess());
    EXPECT_EQ(road.store.Load()->UserId, "u-phone") << "one of two gateways has lost the server";
    road.http.rule = server;
    // Here the device sign-in gets 404 while the guest sign-in is answered. That is the only
    // difference from the server that was gone, and it is what lets the link be forgotten.
    linkKnown = false;
    EXPECT_TRUE(Get(registration.GuestLoginAsync()).IsSuccess());
    EXPECT_EQ(road.store.Load()->UserId, "u-guest");
    EXPECT_FALSE(device.IsLinkedToAccount());
    EXPECT_EQ(road.logger.Count(device.Find()), 0) << "the device's id is nobody's business";
}

namespace {
// Preferences whose Save reports failure for as long as isFull is set.
struct FullDisk : MemoryPreferences
{
    bool Save() override { return !isFull; }
    bool isFull = true;
};
}

TEST_F(AccountsTest, NoClubIsFoundedThatThisDeviceWouldForget)
{
    FullDisk disk;
    // These hide the fixture's members of the same names, so that the device id and the onboarding
    // mark go to the full disk.
    DeviceIdProvider device(disk);
    DeviceAuthenticator authenticator(road.client, device, road.logger);
    RegistrationGameServerApi api(road.services, device, authenticator, storeTarget);
    OnboardingStatus onboarding(disk);
    RegistrationService registration(api, profile, device, onboarding, road.logger);
    // The second try has to fail like the first: an id left over from a failed save must not pass
    // for a saved one.
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(Get(registration.GuestLoginAsync()).Error().Key, "client.not_saved");
    EXPECT_TRUE(road.http.exchanges.empty());
    disk.isFull = false;
    EXPECT_TRUE(Get(registration.GuestLoginAsync()).IsSuccess());
    disk.isFull = true;
    // Registering also has to find out about the full disk before it sends anything, or the server
    // would hold a club that this device forgets.
    const std::size_t before = road.http.exchanges.size();
    EXPECT_EQ(Get(registration.RegisterAsync("c", "d", 1, 1, {})).Error().Key, "client.not_saved");
    EXPECT_EQ(road.http.exchanges.size(), before);
}

TEST_F(AccountsTest, RecoveryNeverCreatesAnAccountAndRefusesAnother)
{
    // Without a device id there is nothing to recover, so no request goes out.
    EXPECT_FALSE(Get(recovery.TryRecoverAsync({})));
    EXPECT_TRUE(road.http.exchanges.empty());
    device.GetOrCreate();
    road.SignIn(); // as u-1
    // The server answers with u-guest while u-1 is signed in, so the answer is refused and the
    // session stays.
    EXPECT_FALSE(Get(recovery.TryRecoverAsync({})));
    EXPECT_EQ(road.store.Load()->UserId, "u-1");
    EXPECT_EQ(road.logger.Count("returned a different account (u-1 → u-guest) — refusing."), 1);
    EXPECT_TRUE(road.http.Last().request.body.contains("\"create\":false"));
    // With no stored user there is nobody to differ from, and the same answer is accepted.
    road.store.Clear();
    EXPECT_TRUE(Get(recovery.TryRecoverAsync({})));

    // Back after months, without a network: no reason to sign in again.
    GameServerAuthTokenProvider tokens(road.client, road.store, road.logger, &recovery);
    RpcServices services{road.client, road.store, road.logger, tokens, road.connectivity, road.notifier};
    GameServerRpcCaller caller(services);
    road.SignIn(-7200, -3600);
    road.http.rule = [](FakeHttp::Exchange& e) { e.Break(); };
    EXPECT_EQ(road.Get(caller.CallAsync<OtpInfo>("a", CancellationToken()), 5).Error().Key,
              "client.server_unreachable");
    // Nor when only the sign-in is out of order.
    road.http.rule = [](FakeHttp::Exchange& e) { e.Answer("no", e.Path().startsWith("/rpc/") ? 401 : 503); };
    EXPECT_EQ(road.Get(caller.CallAsync<OtpInfo>("a", CancellationToken()), 5).Error().Key, "common.internal");
}

TEST_F(AccountsTest, APhoneLoginMovesTheInstallToThePhonesAccount)
{
    replies["auth_verify_otp"] = R"({"verificationToken":"v1","isExistingUser":true})";
    replies["auth_login"] = LoginReply("u-phone", true, ServerRoad::Token("u-phone", 3600));
    EXPECT_TRUE(Get(registration.VerifyOtpAsync(phone, "1234")).IsSuccess());
    EXPECT_EQ(road.http.Count("/session/custom"), 1) << "an account call makes its own guest session";
    EXPECT_TRUE(registration.IsExistingUser());
    EXPECT_TRUE(Get(registration.LoginAsync(phone, {})).IsSuccess());
    EXPECT_TRUE(road.http.Last().request.body.contains("\"verificationToken\":\"v1\""));
    EXPECT_TRUE(device.IsLinkedToAccount() && onboarding.IsOnboarded());
    EXPECT_EQ(road.store.Load()->UserId, "u-phone");
    EXPECT_EQ(road.store.Load()->RefreshToken, "") << "the refresh token belonged to the guest";
    // The quote after 1234 looks for the code as it would stand in JSON; the bare digits also
    // occur inside the phone number.
    for (const char* secret : {"09121234567", "9121234567", "1234\"", "v1"})
        EXPECT_EQ(road.logger.Count(secret), 0) << secret;
    // Without a verification the server decides.
    Get(registration.LoginAsync(phone, {}));
    // The login before has used up v1, so none is sent.
    EXPECT_TRUE(road.http.Last().request.body.contains("\"verificationToken\":null"));
}

TEST_F(AccountsTest, AProofThatIsGoodOnceServesTheTryAfterALostAnswer)
{
    road.SignIn();
    const auto rule = road.http.rule;
    const auto loses = [&] { road.http.rule = [](FakeHttp::Exchange& e) { e.Break(HttpOutcome::TimedOut); }; };
    const auto lastId = [this] { return road.http.Last().Header("X-Request-Id"); };
    replies["auth_request_otp"] = R"({"otpTtlSeconds":300,"cooldownSeconds":60})";
    replies["auth_verify_otp"] = R"({"verificationToken":"v1","isExistingUser":false})";
    replies["auth_upgrade_guest"] = LoginReply("u-1", false, ServerRoad::Token("u-1", 3600));
    // The order counts: the upgrade comes after the verification that gives it v1.
    const std::vector<std::function<bool()>> steps{
        [this] { return Get(registration.RequestOtpAsync(phone)).IsSuccess(); },
        [this] { return Get(registration.VerifyOtpAsync(phone, "1234")).IsSuccess(); },
        [this] { return Get(registration.UpgradeGuestAsync(phone, false, {})).IsSuccess(); }};
    // Each step runs three times. The first answer is lost, the second try repeats the same
    // X-Request-Id and is answered, and the third must carry a new id. With a new id on the second
    // try, the server couldn't tell it from another request.
    for (const auto& step : steps)
    {
        loses();
        EXPECT_FALSE(step());
        const QByteArray lost = lastId();
        road.http.rule = rule;
        EXPECT_TRUE(step());
        EXPECT_EQ(lastId(), lost);
        EXPECT_TRUE(step());
        EXPECT_NE(lastId(), lost) << "an answer ends the id";
    }
    // By now he wants a code that still counts.
    loses();
    steps.front()();
    const QByteArray old = lastId();
    // Neither request here gets an answer, so only the 61 seconds can bring the new id; the reply
    // above names a cooldown of 60.
    road.frames.Advance(61);
    steps.front()();
    EXPECT_NE(lastId(), old);
}

TEST_F(AccountsTest, ALoginReplyWithoutATokenIsAFailureAndChangesNothing)
{
    road.SignIn();
    replies["auth_login"] = LoginReply("u-phone", true, "");
    EXPECT_EQ(Get(registration.LoginAsync(phone, {})).Error().Key, "client.unexpected_response");
    // A token that can't be read counts as none. The session of u-1 stays in both cases.
    replies["auth_login"] = LoginReply("u-phone", true, "nonsense");
    EXPECT_EQ(Get(registration.LoginAsync(phone, {})).Error().Key, "client.unexpected_response");
    EXPECT_EQ(road.store.Load()->UserId, "u-1");
    EXPECT_FALSE(onboarding.IsOnboarded());
}

TEST_F(AccountsTest, ARenewalWithoutATokenKeepsTheSessionThatIsThere)
{
    road.SignIn();
    const QString before = road.store.Load()->AuthToken;
    // A login without a token fails, but a renewal without one succeeds and leaves the stored
    // token alone.
    replies["auth_refresh_token"] = LoginReply("u-1", false, "");
    EXPECT_TRUE(Get(api.RefreshToken({})).IsSuccess());
    EXPECT_EQ(road.store.Load()->AuthToken, before);
}

TEST_F(AccountsTest, AClubIsRegisteredOnceItIsSavedAndThePhoneIsAttachedOnlyOnce)
{
    road.SignIn();
    replies["auth_upgrade_guest"] = LoginReply("u-1", false, ServerRoad::Token("u-1", 3600));
    registration.SetPendingPhone(phone);
    // The upgrade is answered, then saving the club gets 404. The phone is attached by now, but
    // the club isn't registered.
    EXPECT_FALSE(Get(registration.RegisterAsync("مربی", "تلوار", 2, 5, {})).IsSuccess());
    EXPECT_FALSE(onboarding.IsOnboarded());
    EXPECT_NE(road.store.Load()->RefreshToken, "") << "the same user keeps his refresh token";
    replies["player_save_club_profile"] = "{}";
    EXPECT_TRUE(Get(registration.RegisterAsync("مربی", "تلوار", 2, 5, {})).IsSuccess());
    EXPECT_TRUE(onboarding.IsOnboarded());
    // One upgrade over both tries: the second goes straight on to saving the club.
    EXPECT_EQ(road.http.Count("/rpc/auth_upgrade_guest"), 1);
}

TEST_F(AccountsTest, AClubThatBearsItsNameIsRegisteredThoughNobodyHeardOfIt)
{
    road.SignIn();
    // When the answer to saving can't be read, the club's name on the server decides. Another name
    // means that it wasn't saved, the same name that it was.
    replies["player_save_club_profile"] = "{"; // Half an answer is none.
    replies["player_get_club_profile"] = R"({"clubName":"ستاره"})";
    EXPECT_FALSE(Get(registration.RegisterAsync("مربی", "تلوار", 2, 5, {})).IsSuccess());
    replies["player_get_club_profile"] = R"({"clubName":"تلوار"})";
    // The space typed after the name must not make it a different one.
    EXPECT_TRUE(Get(registration.RegisterAsync("مربی", "تلوار ", 2, 5, {})).IsSuccess());
    EXPECT_TRUE(onboarding.IsOnboarded());
}

TEST_F(AccountsTest, OnlyAnOldSessionIsRenewedOnTheWayBack)
{
    SessionResumeRefresher refresher(road.store, road.tokens, road.logger);
    // The limit is ten minutes: with 601 seconds left nothing is renewed, with 600 it is, and only
    // on coming back, not on leaving.
    road.SignIn(601);
    refresher.OnApplicationPause(false);
    EXPECT_TRUE(road.http.exchanges.empty());
    road.SignIn(600);
    refresher.OnApplicationPause(true);
    EXPECT_TRUE(road.http.exchanges.empty());
    // Without a rule nobody answers, so the first renewal is still open when the second begins and
    // cancels it. Hence two requests and one line in the log.
    road.http.rule = nullptr;
    refresher.OnApplicationPause(false);
    refresher.OnApplicationPause(false);
    road.frames.Advance(0.1);
    EXPECT_EQ(road.logger.Count("[Auth] Resume refresh canceled"), 1);
    EXPECT_EQ(road.http.exchanges.size(), 2u);
}

TEST(GameStateTest, ABindingGetsTheValueAtOnceAndEveryLaterOneUntilItsTokenFires)
{
    MemoryPreferences preferences;
    // A saved account type that isn't known is read as Anonymous.
    preferences.SetString("UserState_UserAccountType", "Emperor");
    GameStateMain state(preferences);
    EXPECT_EQ(state.GetUserProfileState().UserAccountType(), UserAccountType::Anonymous);
    state.GetUserProfileState().SetMatchCount(3);
    EXPECT_EQ(preferences.GetInt("UserState_MatchCount"), 3);

    QStringList names;
    CancellationSource source;
    state.GetClubProfile().BindClubName([&](const QString& name) { names << name; }, source.Token());
    state.GetClubProfile().SetClubName("الف");
    state.GetClubProfile().SetCoachName("ب");
    state.GetClubProfile().SetClubName("الف");
    source.Cancel();
    state.GetClubProfile().SetClubName("پ");
    state.GetClubProfile().BindClubName([&](const QString& name) { names << name; }, source.Token());
    state.GetClubProfile().SetClubName("ت");
    // The first binding hears the value it finds, then the name twice, as setting the same name
    // calls again; the coach's name doesn't reach it. The second binding's token has already
    // fired, so it gets the present value and no later one.
    EXPECT_EQ(names, (QStringList{"", "الف", "الف", "پ"}));
}
