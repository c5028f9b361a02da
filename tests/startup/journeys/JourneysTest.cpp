#include "tests/startup/journeys/Player.h"
#include "ui/header/CurrencyHeader.h"
#include "ui/mainmenu/MainMenuPageView.h"
#include "ui/onboarding/accountlogin/AccountLoginPage.h"
#include "ui/onboarding/contract/ContractPage.h"
#include "ui/onboarding/otp/OtpVerificationPage.h"
#include "ui/popups/connection/NoConnectionPopup.h"
#include "ui/popups/emblems/EmblemSelectionPopups.h"
#include "ui/splash/SplashPage.h"

namespace {
struct JourneyTest : testing::Test
{
    /// The player's phone rings: the server's console says the code.
    QString CodeFor(const QString& phone)
    {
        EXPECT_TRUE(server.WaitFor(phone + " is (\\d{4})"));
        return server.match.captured(1);
    }
    void FoundsClub(Player& player, const QString& coach, const QString& club)
    {
        auto* contract = player.Sees<ContractPageView>();
        ASSERT_TRUE(contract);
        player.Taps(contract->coachNameInp);
        player.Types(coach);
        player.Taps(contract->clubNameInp);
        player.Types(club);
        player.TakesPicture("contract");
        player.Taps(contract->signBtn);
    }
    ServerProcess server{TOLVAR_SERVER};
};
}

TEST_F(JourneyTest, ANewPlayerFoundsAClubWithHisPhoneAndComesBackToIt)
{
    Player player(server.Url(), "first-run");
    player.Launch();
    ASSERT_TRUE(player.Sees<SplashPageView>());
    player.TakesPicture("splash");
    auto* login = player.Sees<AccountLoginPageView>();
    ASSERT_TRUE(login);
    player.TakesPicture("login");
    player.Taps(login->phoneInput);
    player.Types("09121234567");
    player.Taps(login->loginButton);
    auto* code = player.Sees<OtpVerificationPageView>();
    ASSERT_TRUE(code);
    player.Taps(code->otpInputGroup);
    player.Types(CodeFor("989121234567"));
    player.TakesPicture("code");
    player.Taps(code->confirmButton);

    auto* contract = player.Sees<ContractPageView>();
    ASSERT_TRUE(contract);
    player.Taps(contract->kitSelectionBtn);
    auto* kits = player.Sees<EmblemSelectionPopupView>();
    ASSERT_TRUE(kits);
    player.TakesPicture("kits");
    player.Taps(kits->cellContainer->childItems().at(2));
    ASSERT_TRUE(player.SeesNo<EmblemSelectionPopupView>());
    FoundsClub(player, QStringLiteral("سارا امینی"), QStringLiteral("ستاره شمال"));

    auto* menu = player.Sees<MainMenuPageView>();
    ASSERT_TRUE(menu);
    ASSERT_TRUE(player.SeesNo<SplashPageView>());
    EXPECT_EQ(player.host->Running().Get<ClubProfileState>().ClubName(), QStringLiteral("ستاره شمال"));
    QTest::qWait(600);
    player.TakesPicture("menu");
    player.Taps(menu->storeTabButton);
    QTest::qWait(400);
    player.TakesPicture("menu-store");
    player.Leave();

    player.name = "returning";
    player.Launch();
    ASSERT_TRUE(player.Sees<MainMenuPageView>());
    ASSERT_TRUE(player.SeesNo<SplashPageView>());
    EXPECT_EQ(player.host->Running().Get<ClubProfileState>().ClubName(), QStringLiteral("ستاره شمال"));
    player.TakesPicture("menu");
}
