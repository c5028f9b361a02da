/*
 * Checks the club's own page, the editor for crest and shirt, and the rename popup against fake
 * servers. The fixture fills a profile, a wallet with 200 and a renaming price of 300, then binds
 * the services; a test opens a screen and works it by taps and the back key. Two switches on the
 * club's server steer the harder cases: `refusal` makes requests fail, and `holds` keeps saving
 * and renaming open. The screens share one profile, so a change to it has to show on a page that
 * is already open.
 */
#include "services/cards/OwnedCards.h"
#include "services/club/ClubApiDummies.h"
#include "services/club/ClubProfileService.h"
#include "tests/support/FakeClubServer.h"
#include "tests/support/FakeConfig.h"
#include "tests/support/FakeMarket.h"
#include "tests/support/FakePictures.h"
#include "tests/support/FakePlatform.h"
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"
#include "ui/club/appearance/EditTeamAccountPage.h"
#include "ui/club/page/ClubManagementPage.h"
#include "ui/club/rename/RenamePopup.h"

namespace {
using Profile = Result<ClubProfileResponse>;

struct NamedClub : FakeClubServer, IPlayerProfileApi
{
    std::unique_ptr<CompletionSource<>> holds; // While there is one, saving and renaming wait for it.
    std::optional<GameServerError> refusal;
    ClubProfileResponse profile;

    // The call is noted before the wait and `refusal` is read after it. A held request therefore
    // already counts in `calls`, and a test may settle its outcome until it completes `holds`.
    Task<Result<UserClubResponse>> SetAppearance(int logo, int kit, CancellationToken) override
    {
        calls << QStringLiteral("logo %1 kit %2").arg(logo).arg(kit);
        if (holds)
            co_await holds->Task();
        co_return refusal ? Result<UserClubResponse>::Fail(*refusal) : Result<UserClubResponse>::Ok(club);
    }
    Task<Result<ClubStatsResponse>> GetStats(CancellationToken) override
    {
        return Done(refusal ? Result<ClubStatsResponse>::Fail(*refusal)
                            : Result<ClubStatsResponse>::Ok({1248, 3107, 912, 9}));
    }
    // Pays no heed to `refusal`, so the profile can still be loaded while saving and renaming
    // fail. The last test needs just that.
    Task<Profile> GetClubProfileAsync(CancellationToken) override { return Done(Profile::Ok(profile)); }
    Task<Profile> SaveClubProfileAsync(QString, QString, int, int, CancellationToken) override
    {
        return Done(Profile::Ok({}));
    }
    Task<Profile> RenameClubAsync(QString name, CancellationToken) override
    {
        calls << "rename " + name;
        if (holds)
            co_await holds->Task();
        // This local hides the member of the same name. The answer to a renaming carries only the
        // new name, not the profile that a test has filled in.
        ClubProfileResponse profile;
        profile.ClubName = name;
        co_return refusal ? Profile::Fail(*refusal) : Profile::Ok(profile);
    }
};
struct PlainCards : IBannerAssetApi
{
    Task<Result<std::vector<BannerAssetModel>>> GetBannerAssets(CancellationToken) override
    {
        return Done(Result<std::vector<BannerAssetModel>>::Ok({}));
    }
};
struct PhoneLinker : IClubPhoneLinker
{
    int asked = 0;
    CompletionSource<> end;
    Task<> LinkPhoneAsync() override
    {
        ++asked;
        return end.Task();
    }
};

struct ClubPagesTest : testing::Test, ScreenStage
{
    ClubPagesTest()
    {
        const auto looks = std::make_shared<ClubAppearanceLibrary>();
        // Nine shirts but no crest 4, so that one cell of the crest grid has to fall back on the
        // default picture.
        for (int id = 1; id <= 9; ++id)
        {
            looks->kits.push_back({id, QStringLiteral(":/club/kits/%1.svg").arg(id)});
            if (id != 4)
                looks->logos.push_back({id, QStringLiteral(":/club/logos/%1.svg").arg(id)});
        }
        kits.SetAppearanceLibrary(looks);
        logos.SetAppearanceLibrary(looks);
        profile.SetClubName(QStringLiteral("فولادگران اصفهان"));
        profile.SetCoachName(QStringLiteral("سارا امینی"));
        profile.SetClubId(48210377);
        profile.SetKitId(3);
        profile.SetLogoId(2);
        profile.SetTeamColorHex("2EA84F");
        // A hundred short of the price set below, so a renaming is too dear until a test raises
        // the money and refreshes the wallet.
        shopServer.balances.Money = 200;
        Forget(wallet.RefreshAsync({}));
        config.Set(R"({"pricing":{"actions":{"changeClubName":300}}})");

        Container& c = world.container;
        world.Bind(witness, loading);
        c.Instance(state);
        c.Instance(kits);
        c.Instance(logos);
        c.Instance(trophies);
        c.Instance(clubs);
        c.Instance(snapshots);
        c.Instance(affinity);
        c.Instance(banners);
        c.Instance(phones);
        c.Instance<IClubPhoneLinker>(linker);
        c.Instance<IPlatform>(platform);
        c.Instance(backKey);
        c.Instance(errorSound);
        c.Instance<IPlayerProfileApi>(server);
        c.Instance(market.paid);
        c.Instance(market.facts);
        c.Instance(config.service);
        c.Instance(affordability);
        c.Instance<ICurrencySource>(wallet);
        c.Instance<IInsufficientCurrencyPrompt>(witness);
        c.Instance<ICurrencyResourceEventReporter>(witness);
        c.Instance<ICurrencyGainEffect>(witness);
        ScreensInstaller::InstallBindings(c);
        ShowSomePage();
    }
    // Uses EXPECT because ASSERT can't stand in a function that returns a value. A page that is
    // missing comes back as null, and the test runs on.
    template <class View>
    View* Open(DataModelPointer model)
    {
        Forget(world.pages.ShowAsync(std::move(model)));
        Pass(1);
        View* view = Find<View>();
        EXPECT_TRUE(view);
        return view;
    }
    // Finds the active cell with this id in the tab that is shown; shirts and crests use the same
    // numbers. Gives null if there is none.
    EditTeamAccountGridItem* Cell(EditTeamAccountPageView& view, int id)
    {
        for (QQuickItem* item : view.gridContainer->childItems())
            if (auto* cell = qobject_cast<EditTeamAccountGridItem*>(item); cell && cell->IsActive() && cell->Id() == id)
                return cell;
        return nullptr;
    }

    FakePictures pictures{true};
    FakePlatform platform;
    NamedClub server;
    FakeShopServer shopServer;
    PurchaseWitness witness;
    MemoryPreferences preferences;
    GameStateMain state{preferences};
    // A reference into `state` that the kit and logo services take, so it has to stand below the
    // one and above the others.
    ClubProfileStateUpdater& profile = state.GetClubProfile();
    KitApiDummy kitsApi{"http://x"};
    LogoApiDummy logosApi{"http://x"};
    TrophyApiDummy trophiesApi;
    KitService kits{kitsApi, world.logger, profile};
    LogoService logos{logosApi, world.logger, profile};
    TrophyService trophies{trophiesApi, world.logger};
    ClubService clubs{server, world.logger};
    OwnedCardService ownedCards{server};
    PlayerCardService playerCards{server, world.logger};
    SquadSnapshotService snapshots{clubs, ownedCards, playerCards, world.logger};
    PositionAffinityCalculator affinity;
    PlainCards plainCards;
    BannerAssetService banners{plainCards, preferences, world.logger};
    PhoneNumberParser phones;
    PhoneLinker linker;
    BackKey backKey;
    ErrorSoundPlayer errorSound{world.audio, world.sounds};
    WalletService wallet{shopServer, world.logger};
    ShopService shop{shopServer, world.logger};
    PacksService packs{shopServer, world.logger};
    FreshMarket market{wallet, shop, packs};
    FakeConfig config;
    CurrencyCatalog catalog;
    CurrencySpendGuard guard{wallet, catalog};
    PurchaseAffordability affordability{guard, catalog};
};
}

TEST_F(ClubPagesTest, TheClubsPageShowsWhoItIsAndItsFourBest)
{
    server.catalogue[1013].BaseOverall = 80; // 83 with his rank
    server.catalogue[1031].BaseOverall = 82;
    server.catalogue[1012].Positions.Scores = {{"LB", 90}, {"CBL", 80}, {"CBR", 79}};
    auto* view = Open<ClubManagementPageView>(std::make_shared<ClubManagementPageDataModel>());
    QStringList best;
    // Notes each player as the last word of the name and the rating, so one comparison covers who
    // is chosen, in what order and with what number.
    for (QQuickItem* item : view->bestPlayersContainer->childItems())
        if (auto* star = qobject_cast<ClubBestPlayerElement*>(item))
            best << star->nameText->Text().section(' ', -1) + ':' + star->ratingText->Text();
    EXPECT_EQ(best, (QStringList{"31:85", "13:83", "11:73", "12:73"})) << "of equals the squad's order decides";
    EXPECT_EQ(view->goalsScoredText->Text(), "3107");
    EXPECT_EQ(view->kitStrokeImage->Tint(), QColor(0x2E, 0xA8, 0x4F)) << "a colour without its #";
    EXPECT_TRUE(view->guestPhonePanel->IsActive());
    Save("club-page-guest");
    const QColor rim = view->kitStrokeImage->Tint();
    profile.SetTeamColorHex("no colour");
    EXPECT_NE(view->kitStrokeImage->Tint(), rim);
    // Once the profile has a number, the open page swaps the guest panel for the registered one
    // and writes +98 as a leading 0.
    profile.SetMobileNumber("+989123456789");
    EXPECT_EQ(view->phoneNumberText->Text(), "09123456789");
    EXPECT_TRUE(view->registeredPhonePanel->IsActive() && !view->guestPhonePanel->IsActive());
    Save("club-page");
    SaveShortAndLong("club-page");
    Tap(view->identityCard->copyUserIdButton);
    EXPECT_EQ(platform.clipboard, "48210377");

    Tap(view->identityCard->renameButton);
    Pass(0.8);
    ASSERT_TRUE(Find<RenamePopupView>());
    backKey.Pressed.Raise();
    Pass(0.8);
    EXPECT_TRUE(Find<ClubManagementPageView>()) << "the key closed only the popup";
    Forget(world.pages.ShowAsync(std::make_shared<EditTeamAccountPageDataModel>()));
    Pass(1);
    Tap(Find<EditTeamAccountPageView>()->cancelButton);
    Pass(0.8);
    // Makes GetStats fail for the next opening, where the 3107 of the first visit has to give way
    // to a dash.
    server.refusal = GameServerError("common.internal", "INTERNAL");
    view = Open<ClubManagementPageView>(std::make_shared<ClubManagementPageDataModel>());
    EXPECT_EQ(view->goalsScoredText->Text(), "-") << "nothing is left of the last time";
}

TEST_F(ClubPagesTest, CrestAndShirtAreSavedTogetherAndThePageGoesBackOnce)
{
    // Opened first so that the editor has the club's page to go back to.
    Open<ClubManagementPageView>(std::make_shared<ClubManagementPageDataModel>());
    auto* view = Open<EditTeamAccountPageView>(std::make_shared<EditTeamAccountPageDataModel>());
    EXPECT_TRUE(Cell(*view, 3)->IsSelected()) << "it opens on the shirts";
    Save("club-appearance");
    SaveShortAndLong("club-appearance");
    Tap(view->honorsTabButton);
    EXPECT_EQ(witness.toasts, QStringList(EditTeamAccountPagePresenter::COMING_SOON_MESSAGE));
    Tap(view->logoTabButton);
    Pass(0.3);
    EXPECT_EQ(Cell(*view, 4)->icon->Source(), view->DefaultLogoSprite());
    Cell(*view, 7)->button->Click();
    EXPECT_TRUE(Cell(*view, 7)->IsSelected() && !Cell(*view, 2)->IsSelected());
    EXPECT_EQ(view->identityCard->logoImage->Source(), ":/club/logos/7.svg");
    Pass(0.3);
    Save("club-appearance-logo");

    // A refused save brings up a notice. The back key must close this alone, with the editor and
    // the picked crest still there for another try.
    server.refusal = GameServerError("userclub.invalid_appearance", "VALIDATION_ERROR");
    Tap(view->confirmButton);
    Pass(0.8);
    ASSERT_TRUE(Find<ConfirmPopupView>());
    backKey.Pressed.Raise();
    Pass(0.8);
    EXPECT_FALSE(world.popups.HasActivePopup());
    EXPECT_TRUE(Find<EditTeamAccountPageView>()) << "the key closed only the notice";
    EXPECT_TRUE(Cell(*view, 7)->IsSelected());

    server.refusal.reset();
    // Keeps the next save open while a second confirm, the cancel button and the back key are
    // tried. The calls are emptied because the refused save was noted too.
    server.holds = std::make_unique<CompletionSource<>>();
    server.calls.clear();
    Tap(view->confirmButton);
    Pass(0.1);
    view->confirmButton->Click();
    view->cancelButton->Click();
    backKey.Pressed.Raise();
    Pass(0.3);
    EXPECT_TRUE(Find<EditTeamAccountPageView>()) << "nobody leaves while it is being saved";
    server.holds->TryComplete();
    Pass(0.8);
    // A single entry means that the second click sent nothing. Kit 3 goes along unchanged, since
    // one request carries both.
    EXPECT_EQ(server.calls.filter("logo"), QStringList("logo 7 kit 3"));
    EXPECT_EQ(profile.LogoId(), 7);
    EXPECT_TRUE(Find<ClubManagementPageView>());

    view = Open<EditTeamAccountPageView>(std::make_shared<EditTeamAccountPageDataModel>());
    server.calls.clear();
    Tap(view->confirmButton);
    Pass(0.8);
    EXPECT_EQ(server.calls.filter("logo"), QStringList()) << "nothing changed, nothing saved";
    EXPECT_TRUE(Find<ClubManagementPageView>());
}

TEST_F(ClubPagesTest, ARenamingCostsWhatIsWrittenOnItsButton)
{
    const auto open = [&] {
        Forget(world.popups.ShowAsync(std::make_shared<RenamePopupDataModel>()));
        Pass(0.8);
        return Find<RenamePopupView>();
    };
    RenamePopupView* view = open();
    EXPECT_EQ(view->priceText->Text(), "300");
    EXPECT_EQ(view->priceText->Color(), QColor(255, 0, 0));
    // Spaces at the ends don't count: "  ab " has five characters but a name of two, below the
    // least of 3. The second is empty without its spaces, and the last has 21, one too many.
    for (const char* name : {"  ab ", "   ", "123456789012345678901"})
    {
        view->newNameInput->SetText(name);
        Tap(view->confirmButton);
        Pass(0.1);
        EXPECT_EQ(view->errorText->Text(), "نام باشگاه باید بین 3 تا 20 کاراکتر باشد.") << name;
    }
    Save("club-rename-refused");
    // A good name, but 200 against a price of 300. The text stays in the field and serves the
    // later attempts too.
    view->newNameInput->SetText(QStringLiteral("  ستاره شمال "));
    Tap(view->confirmButton);
    Pass(0.1);
    EXPECT_EQ(server.calls.filter("rename"), QStringList()) << "too poor, and he did not fill up";
    // Exactly the price is enough, and the open popup recolours it once the wallet is refreshed.
    shopServer.balances.Money = 300;
    Forget(wallet.RefreshAsync({}));
    Pass(0.1);
    EXPECT_EQ(view->priceText->Color(), QColor(Qt::white));
    Save("club-rename");

    // The server may refuse a name that passed the popup's own check. The button has to work again
    // afterwards, as the next tap uses it.
    server.refusal = GameServerError("auth.club_name_length", "VALIDATION_ERROR");
    Tap(view->confirmButton);
    Pass(0.3);
    EXPECT_TRUE(view->errorText->IsActive() && view->confirmButton->IsInteractable());
    server.refusal.reset();
    // The popup is closed while the renaming is under way. It succeeds all the same, so the name,
    // a fresh wallet and the report of 300 spent must follow without the view.
    server.holds = std::make_unique<CompletionSource<>>();
    Tap(view->confirmButton);
    Pass(0.1);
    view->backButton->Click();
    Pass(0.8);
    ASSERT_FALSE(world.popups.HasActivePopup());
    shopServer.calls.clear();
    server.holds->TryComplete();
    Pass(0.3);
    EXPECT_EQ(profile.ClubName(), QStringLiteral("ستاره شمال")) << "he has paid for it";
    EXPECT_TRUE(shopServer.calls.contains("wallet"));
    EXPECT_EQ(witness.lines.filter("sink"), QStringList("sink 300 club_rename club_rename"));

    view = open();
    // The price rises while the popup is open. Confirming may not pay 500 unseen: it sends nothing
    // and shows the new price instead.
    config.Set(R"({"pricing":{"actions":{"changeClubName":500}}})");
    view->newNameInput->SetText(QStringLiteral("ستاره جنوب"));
    server.calls.clear();
    Tap(view->confirmButton);
    Pass(0.3);
    EXPECT_EQ(server.calls.filter("rename"), QStringList()) << "he agreed to another price";
    EXPECT_EQ(view->priceText->Text(), "500");
    view->backButton->Click();
    Pass(0.8);

    config.Set("{}");
    view = open();
    EXPECT_FALSE(view->confirmButton->IsInteractable()) << "nobody pays a price that he can't read";
}

TEST_F(ClubPagesTest, WhatWasChangedWithoutAnAnswerShowsOnceTheProfileHasCome)
{
    const ClubProfileStateWriter writer;
    ClubProfileService keeper{server, writer, state, world.logger};
    // Gives the Profile fact something to load it with, so that outdating it fetches
    // server.profile into the state that the screens read.
    market.facts.Keep(Fact::Profile, keeper, &ClubProfileService::RefreshAsync);
    shopServer.balances.Money = 900;
    Forget(wallet.RefreshAsync({}));
    // Saving and renaming now fail as if the line were cut, yet server.profile below has the new
    // name, shirt and crest, as though the server had done the work and only its answer was
    // missing.
    server.refusal = GameServerError("network.unreachable", GameServerError::CODE_NETWORK);
    server.profile = {.CoachName = "مربی", .ClubName = "ستاره شمال", .KitId = 5, .LogoId = 7};

    Forget(world.popups.ShowAsync(std::make_shared<RenamePopupDataModel>()));
    Pass(0.8);
    auto* rename = Find<RenamePopupView>();
    rename->newNameInput->SetText(server.profile.ClubName);
    Tap(rename->confirmButton);
    Pass(0.5);
    EXPECT_TRUE(Find<RenamePopupView>());
    // The fresh profile bears the very name that was typed, so the popup, left open by the failed
    // attempt, has to take the renaming as done and close.
    market.facts.Outdate({Fact::Profile}, true); // as every payment does
    Pass(3);
    EXPECT_FALSE(Find<RenamePopupView>()) << "the club has its new name, and nobody pays for it twice";

    // The fetched profile has brought shirt 5 already. It goes back to 3 here, or picking 5 would
    // be no change and confirm would send nothing.
    profile.SetKitId(3);
    auto* view = Open<EditTeamAccountPageView>(std::make_shared<EditTeamAccountPageDataModel>());
    Cell(*view, 5)->button->Click();
    Tap(view->confirmButton);
    Pass(4);
    // SetAppearance failed as well, so the 5 comes from the profile that was loaded after it.
    EXPECT_EQ(profile.KitId(), 5) << "also for who leaves now";
}
