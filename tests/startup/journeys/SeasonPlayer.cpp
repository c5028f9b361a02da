/*
 * Plays whole seasons by reacting to what is in front rather than by following a fixed script.
 * Every errand is a call of GoesOn with a goal and some plans, which map a screen's address to
 * what he does there; screens without a plan get the habits in Usually. An answer mostly takes one
 * small step and returns, and the next pass looks afresh, so popups, adverts and presents may come
 * in between at any time. The counters of matches, packs, claims and prizes are shared by these
 * errands, and some of them steer later choices.
 */
#include "tests/startup/journeys/SeasonPlayer.h"

#include "foundation/popups/confirm/ConfirmPopup.h"
#include "simulation/match/MatchOrchestrator.h"
#include "tests/support/CardsIn.h"
#include "ui/adverts/TestAdvert.h"
#include "ui/cards/detail/PlayerCardDetailPopupView.h"
#include "ui/cards/sell/SellPlayersPageView.h"
#include "ui/club/appearance/EditTeamAccountPage.h"
#include "ui/club/rename/RenamePopup.h"
#include "ui/common/RetryOffer.h"
#include "ui/league/choice/LeaguePageView.h"
#include "ui/league/overview/LeagueOverviewPageView.h"
#include "ui/league/result/LeagueResultPage.h"
#include "ui/mainmenu/play/PlayTab.h"
#include "ui/match/hud/HUDPageView.h"
#include "ui/match/squad/MatchSquadPageView.h"
#include "ui/onboarding/otp/OtpVerificationPage.h"
#include "ui/packs/preview/PackPreviewPageView.h"
#include "ui/packs/reveal/PackRevealPage.h"
#include "ui/popups/connection/NoConnectionPopup.h"
#include "ui/popups/emblems/EmblemSelectionPopups.h"
#include "ui/prematch/nextmatch/NextMatchPageView.h"
#include "ui/prematch/warning/OutOfPositionWarningPopup.h"
#include "ui/rewards/quests/OnboardingMissionRow.h"
#include "ui/shop/PackTab.h"
#include "ui/shop/StoreTab.h"
#include "ui/shop/popups/EnergyPopup.h"
#include "ui/shop/popups/InsufficientBalancePopup.h"
#include "ui/squad/SquadTabView.h"

#include <QCryptographicHash>

namespace {
constexpr qint64 dayMs = 24LL * 3600 * 1000;
/// After so many tries to make his team fit he leaves it for another day.
constexpr int mostRemedies = 15;

template <class View>
View& As(ViewBase& view)
{
    View* const typed = qobject_cast<View*>(&view);
    // The answers are chosen by address alone, so a view of the wrong class is reported here by
    // its real name instead of being used as something it is not.
    if (!typed)
        throw std::logic_error(std::string("a screen of another kind: ") + view.metaObject()->className());
    return *typed;
}

/// Or is there.
bool CanOnlyWait(const QString& address)
{
    return address == "Page/Splash" || address == "Page/MainMenu" || address == "Page/MatchIntroScreen" ||
           address == "Page/MatchMaking" || address == "Popup/Maintenance";
}

/// Every player has a phone of his own.
QString PhoneOf(const QString& name)
{
    const QByteArray hash = QCryptographicHash::hash(name.toUtf8(), QCryptographicHash::Md5);
    // The same name always gives the same number, so he can be recognised after a restart. The
    // first four bytes of the hash are cut to seven digits and padded with zeros: a remainder of
    // 4321 becomes 9120004321.
    const auto number = *reinterpret_cast<const quint32*>(hash.constData());
    return QStringLiteral("912%1").arg(number % 10'000'000, 7, 10, QLatin1Char('0'));
}
}

SeasonPlayer::SeasonPlayer(ServerProcess& server, const QString& name) : Player(server.Url(), name), process(server)
{
    QObject::connect(&hurry, &QTimer::timeout, &hurry, [this] {
        if (!host || pace <= 1)
            return;
        try
        {
            // The window already moves the game on at its normal pace, so only the surplus is
            // added. At pace 4 a tick of 16 ms brings 16 * 3 = 48 ms more, divided by 1000 because
            // the loop counts in seconds. Exceptions are caught since they must not pass through
            // Qt's event handling.
            FrameLoop::Current().Update(hurry.interval() * (pace - 1) / 1000);
        }
        catch (...)
        {
            detail::ReportLostError(std::current_exception()); // As the window does.
        }
    });
    hurry.start(16);
}

// Getting about.

bool SeasonPlayer::TapsIfThere(const QQuickItem* item)
{
    // Null is welcome, so callers can hand over a button that they have merely looked up. An item
    // whose middle lies outside the window is refused too: in a window 360 wide, one at x = 400
    // has to be scrolled into view first. True means that the tap was sent, not that it had an
    // effect.
    if (!item || !item->isVisible() || !item->isEnabled())
        return false;
    if (const auto* button = qobject_cast<const ButtonElement*>(item); button && !button->IsInteractable())
        return false;
    const QPointF middle = item->mapToScene({item->width() / 2, item->height() / 2});
    if (!QRectF({}, window->size()).contains(middle))
        return false;
    Taps(item);
    return true;
}

// Each pass first asks whether the goal is reached, and only then deals with the screen in front.
// It is left alone while it cannot be used yet or while the diary still wants its picture. The
// goal is checked before any tap, so a goal that already holds costs nothing. When the time is up,
// the failure is recorded here with the open screens and a picture, so callers need the result
// only to decide whether to go on.
bool SeasonPlayer::GoesOn(const std::function<bool()>& hasArrived, double seconds, const Answers& plans)
{
    QElapsedTimer timer;
    timer.start();
    if (Befalls)
        seconds *= 3; // He starts anew again and again.
    QString place;
    QElapsedTimer patience;
    while (timer.elapsed() < seconds * 1000)
    {
        if (Befalls)
            Befalls();
        if (hasArrived())
            return true;
        const ScreenDiary::Screen front = diary.InFront();
        // The exchange stores the new address and compares the old one, so patience starts anew
        // only when another screen comes to the front. A loading overlay gives no view and leaves
        // both as they are: the same page coming back after it does not get another 40 seconds.
        if (front.View && std::exchange(place, front.Address) != front.Address)
            patience.start();
        if (front.View && front.View->IsInteractable() && !diary.IsLooking(front.Address))
        {
            // Nobody waits for ever before a page that shows nothing. Matches take as long as they take.
            if (patience.elapsed() > 40'000 && place != "Page/HUD" && !CanOnlyWait(place))
            {
                patience.start();
                Leaves(*front.View);
                continue;
            }
            if (const auto* lost = Find<RetryOffer>(front.View))
                if (const auto buttons = AllIn<ButtonElement>(lost); !buttons.empty() && TapsIfThere(buttons.front()))
                    continue;
            const auto plan = plans.find(front.Address);
            // A plan replaces the habit and is not added to it. An empty plan therefore means that
            // he stays on this screen, where Usually might have left it.
            plan == plans.end() ? Usually(front.Address, *front.View) : plan->second(*front.View);
        }
        QTest::qWait(100);
    }
    QStringList open;
    for (const ScreenDiary::Screen& screen : diary.Open())
        open << screen.Address;
    TakesPicture("stuck");
    ADD_FAILURE() << "He is stuck before " << open.join(", ").toStdString();
    return false;
}

void SeasonPlayer::Leaves(ViewBase& view)
{
    // The buttons are looked up as properties by name, so this works for views of any class; a
    // name that the view does not have gives null and is passed over. The ways that close come
    // before those that agree or cancel, and the back key is the last resort.
    for (const char* way : {"closeButton", "backButton", "continueButton", "laterButton", "okButton", "cancelButton"})
        if (TapsIfThere(view.property(way).value<ButtonElement*>()))
            return;
    PressesBack();
}

void SeasonPlayer::Usually(const QString& address, ViewBase& view)
{
    // No branch waits for the outcome of its tap. If a button was not ready, nothing is lost:
    // GoesOn comes back with the same screen and the same branch tries again.
    if (CanOnlyWait(address))
        return;
    if (address == "Page/AccountLogin")
        TapsIfThere(As<AccountLoginPageView>(view).guestButton);
    else if (address == "Popup/TestAdvert")
    {
        if (auto& advert = As<TestAdvertPopupView>(view); advert.secondsText->Text() == "0")
            TapsIfThere(advert.closeButton);
    }
    else if (address == "Popup/NoConnection")
        TapsIfThere(As<NoConnectionPopupView>(view).retryButton);
    else if (address == "Popup/Confirm")
    {
        auto& question = As<ConfirmPopupView>(view);
        if (!TapsIfThere(question.okButton))
            TapsIfThere(question.yesButton);
    }
    else if (address == "Popup/InsufficientBalance")
    {
        // Sooner or later the coins are out, too, and he sees where there are more.
        auto& offer = As<InsufficientBalancePopupView>(view);
        // He pays until he has once been shown the small shop, and from then on he declines.
        // Without that change the offer and the shop could send him back and forth.
        TapsIfThere(diary.HasVisited("Popup/MiniShop") ? offer.cancelButton : offer.payButton);
        QTest::qWait(200);
    }
    else if (address == "Popup/DailyLogin")
        TakesPresent(view);
    else if (auto* quests = qobject_cast<QuestsPopupView*>(&view))
        TakesQuests(*quests);
    else if (address == "Page/LuckyBoxOpen")
    {
        if (auto& box = As<LuckyBoxOpenPageView>(view); !TapsIfThere(box.continueButton))
            TapsIfThere(box.tapArea);
    }
    else if (auto* reveal = qobject_cast<PackRevealPageView*>(&view))
    {
        // While the footer is not active the cards are still being shown, and a tap skips ahead.
        // Once it is active he continues, but only when it is enabled as well; in between he does
        // nothing and waits for the next pass.
        if (!reveal->footer->IsActive())
            TapsIfThere(reveal->skipTapCatcher);
        else if (reveal->footer->isEnabled())
        {
            if (packs == 0)
                diary.TakesPicture(address); // Only now the card is there.
            TapsIfThere(reveal->continueButton);
            QTest::qWait(200);
        }
    }
    else if (address == "Page/HUD")
        PlaysMatch(view);
    else if (address == "Page/MatchSquad")
    {
        if (auto& squad = As<MatchSquadPageView>(view); !TapsIfThere(squad.startHalfButton))
            TapsIfThere(squad.backButton);
    }
    else if (address == "Popup/OutOfPositionWarning")
        TapsIfThere(As<OutOfPositionWarningPopupView>(view).startMatchButton);
    else if (address == "Page/LeagueOverview")
    {
        if (auto& overview = As<LeagueOverviewPageView>(view); !TapsIfThere(overview.continueButton))
            TapsIfThere(overview.backButton);
    }
    else if (address == "Page/LeagueResult")
    {
        if (TapsIfThere(As<LeagueResultPageView>(view).claimButton))
            ++prizes;
    }
    else if (address == "Page/SellPlayers")
        SellsMan(view);
    else
        Leaves(view);
}

bool SeasonPlayer::GoesHome()
{
    // Presents and boxes open by themselves a moment after the menu.
    QElapsedTimer quiet;
    return GoesOn(
        [&] {
            // The menu must stay in front for more than 700 ms without a break. If a present opens
            // after 500 ms, the clock is made invalid and starts from zero when the menu is back,
            // after Usually has dealt with the present.
            if (!IsOn("Page/MainMenu"))
                quiet.invalidate();
            else if (!quiet.isValid())
                quiet.start();
            return quiet.isValid() && quiet.elapsed() > 700;
        },
        120);
}

bool SeasonPlayer::OpensTab(ButtonElement* MainMenuPageView::*button, const char* address)
{
    // He goes home first, so that the tab's button can be reached and nothing is about to open
    // over it. The tap is repeated until the tab is open with the menu in front, which also covers
    // a tap that was lost to a popup.
    return GoesHome() && GoesOn([&] { return diary.IsOpen(address) && IsOn("Page/MainMenu"); }, 30,
                                {{"Page/MainMenu", [&](ViewBase& menu) {
                                      TapsIfThere(As<MainMenuPageView>(menu).*button);
                                      QTest::qWait(200);
                                  }}});
}

bool SeasonPlayer::SeesSection(LeagueDisplayState state)
{
    if (!OpensTab(&MainMenuPageView::playTabButton, "Tab/Play"))
        return false;
    const auto* tab = InSight<PlayTabView>();
    for (const LeagueSectionPresenterBase* section : tab->LeagueSections())
        if (section->IsActive())
            return section->State() == state;
    return false;
}

// Coming and going.

void SeasonPlayer::FoundsClub()
{
    const QString phone = PhoneOf(name);
    std::set<QString> chosen;
    Launch();
    // Each selection popup is opened until something was chosen in it. The popup's own answer puts
    // its address into chosen, after which the contract page goes on to the next one and at last
    // to the names and the signature.
    const auto opens = [&](const char* address, ButtonElement* button) {
        return !chosen.contains(address) && TapsIfThere(button);
    };
    const auto chooses = [&](const char* address) {
        return std::pair<const QString, Answer>(address, [this, &chosen, address](ViewBase& view) {
            const QList<QQuickItem*> cells = As<EmblemSelectionPopupView>(view).cellContainer->childItems();
            if (cells.size() > 3 && TapsIfThere(cells[3]))
                chosen.insert(address);
        });
    };
    GoesOn([this] { return IsOn("Page/MainMenu"); }, 90,
           {{"Page/AccountLogin",
             [&](ViewBase& view) {
                 auto& login = As<AccountLoginPageView>(view);
                 if (login.phoneInput->Text().isEmpty())
                 {
                     Taps(login.phoneInput);
                     Types("0" + phone);
                 }
                 TapsIfThere(login.loginButton);
             }},
            {"Page/OtpVerification",
             [&](ViewBase& view) {
                 auto& page = As<OtpVerificationPageView>(view);
                 // The code is read from the server's output, where the number stands with its
                 // country code: 09120004321 in the field is 989120004321 there. If it has not
                 // been printed yet, he returns and tries at the next pass. The output is cleared
                 // after a match, so that an old code is not found again.
                 if (!process.WaitFor("98" + phone + " is (\\d{4})", 300))
                     return;
                 const QString code = process.match.captured(1);
                 process.output.clear();
                 Taps(page.otpInputGroup);
                 Types(code);
                 TapsIfThere(page.confirmButton);
             }},
            {"Page/Contract",
             [&](ViewBase& view) {
                 auto& contract = As<ContractPageView>(view);
                 if (opens("Popup/LogoSelection", contract.logoSelectionBtn) ||
                     opens("Popup/KitSelection", contract.kitSelectionBtn))
                     return;
                 if (contract.clubNameInp->Text().isEmpty())
                 {
                     Taps(contract.coachNameInp);
                     Types(QStringLiteral("آرش نیک"));
                     Taps(contract.clubNameInp);
                     Types(QStringLiteral("یاران باد"));
                 }
                 TapsIfThere(contract.signBtn);
             }},
            chooses("Popup/LogoSelection"),
            chooses("Popup/KitSelection")});
    GoesHome();
}

void SeasonPlayer::ComesBack()
{
    Leave();
    Launch();
    GoesHome();
}

void SeasonPlayer::ComesBackOn(int day)
{
    // The offset is the whole number of days, not a step from the last visit: day 3 sends 3 *
    // 86,400,000 = 259,200,000 ms. The clock is moved before he leaves, so the next launch meets
    // the new day from its first request.
    SwitchServer("clock", {{"offsetMs", day * dayMs}});
    Leave();
    { // His session has run out by the server's clock, not by his phone's.
        // This happens between Leave and Launch, and the block ends before the new game opens the
        // same file, so there is one FilePreferences on it at a time. If the login page then comes
        // up, GoesHome passes it through the guest button.
        FilePreferences remembered(install.filePath("preferences.json"));
        SessionStore(remembered).Clear();
    }
    Launch();
    GoesHome();
}

// Presents.

void SeasonPlayer::TakesPresent(ViewBase& view)
{
    auto& calendar = As<DailyLoginPopupView>(view);
    // One present is taken for each call, and the popup is closed only at a later pass, when
    // nothing is left to claim. As long as there are no rows he neither claims nor closes, because
    // they may still be on their way.
    for (const DailyLoginDayRow* day : calendar.Rows())
        if (day->IsCurrent() && day->freeCell->IsClaimable())
        {
            if (TapsIfThere(day->freeCell->claimButton))
                ++claims;
            QTest::qWait(300);
            return;
        }
    if (!calendar.Rows().empty())
        TapsIfThere(calendar.backButton);
}

void SeasonPlayer::TakesQuests(QuestsPopupView& view)
{
    for (QuestElement* row : view.Rows())
        if (row->IsClaimable())
        {
            // Kinds of rows name their button differently, so both names are tried. He returns
            // after one claim because the rows may change with it.
            ButtonElement* claim = row->property("rewardButton").value<ButtonElement*>();
            if (!claim)
                claim = row->property("claimButton").value<ButtonElement*>();
            if (TapsIfThere(claim))
                ++claims;
            QTest::qWait(300);
            return;
        }
    TapsIfThere(view.backButton);
}

void SeasonPlayer::TakesRewards()
{
    if (!OpensTab(&MainMenuPageView::playTabButton, "Tab/Play"))
        return;
    for (const char* badge : {"onboardingBadge", "dailyRewardBadge", "monthlyQuestsBadge"})
    {
        const auto* tab = InSight<PlayTabView>();
        if (!tab)
            break; // A lucky box has come in between.
        const auto* quests = tab->property(badge).value<QuestChainBadge*>();
        if (!quests || !TapsIfThere(quests->button))
            continue;
        // The badge should bring up its quests, and he gives that three seconds. Going home then
        // does the work: TakesQuests claims row by row and closes the popup, and the next badge is
        // looked up in whatever tab is there afterwards.
        Waits([this] { return !IsOn("Page/MainMenu"); }, 3);
        QTest::qWait(500); // Its rows come.
        GoesHome();
    }
    if (!OpensTab(&MainMenuPageView::storeTabButton, "Tab/Store"))
        return;
    QTest::qWait(500);
    for (const ShopElementView* gift : AllIn<ShopElementView>(InSight<StoreTabView>()))
        if (TapsIfThere(gift->free->button))
        {
            ++claims;
            QTest::qWait(300);
        }
    GoesHome();
}

// The squad.

SquadTabView* SeasonPlayer::OpensSquad()
{
    if (!OpensTab(&MainMenuPageView::playTabButton, "Tab/Play"))
        return nullptr;
    const auto line = [this](ViewBase&) {
        if (const auto* tab = InSight<PlayTabView>())
            TapsIfThere(tab->manageLineupCard->button);
        QTest::qWait(300);
    };
    SquadTabView* squad = nullptr;
    // The squad counts as there once all eleven cards are on the field and nothing is loading. The
    // callers choose men by their place in that list and could not do so with a half-filled board.
    // Page/NextMatch has an empty plan because the squad is shown on the way through it, and the
    // habit would be to leave.
    const auto isThere = [&] {
        squad = InSight<SquadTabView>();
        return squad && diary.InFront().View && CardsIn(squad->board->fieldContainer).size() == 11;
    };
    if (!GoesOn(isThere, 40, {{"Page/MainMenu", line}, {"Page/NextMatch", [](ViewBase&) {}}}))
        return nullptr;
    QTest::qWait(400); // Its cards come one after another.
    return squad;
}

qint64 SeasonPlayer::Money()
{
    const CurrencyAmount* money = Get<ICurrencySource>().Current()->TryGet("money");
    return money ? money->Value : 0;
}

void SeasonPlayer::SelectsTab(const PlayerCardDetailPopupView& card, PlayerCardDetailTab tab)
{
    for (const PlayerCardDetailTabEntry* entry : card.tabBar->Entries())
        if (entry->Tab() == tab)
            TapsIfThere(entry->button);
    QTest::qWait(200);
}

void SeasonPlayer::RenewsContract(const PlayerCardDetailPopupView& card)
{
    SelectsTab(card, PlayerCardDetailTab::Contract);
    const PlayerCardDetailContractTabView& contract = *card.contractTab;
    const auto matchesLeft = [&] { return contract.matchesRemainingText->Text(); };
    if (!Waits([&] { return !matchesLeft().isEmpty(); }, 5) || matchesLeft().toInt() >= 10)
        return;
    const bool isUrgent = matchesLeft().toInt() == 0;
    const auto price = [&] { return contract.spendCostText->Text().toLongLong(); };
    // The first step is taken whatever it costs, the others only while twice the price is below
    // what he has, and there are eight at most. With 1000 coins he goes on as long as the price is
    // under 500. Afterwards the price is compared once more, since even the first step may be too
    // dear; then an advert helps, but only a man with no match left.
    for (int steps = 0; steps < 8 && (steps == 0 || 2 * price() < Money()) && TapsIfThere(contract.renewButton);)
        ++steps;
    if (price() <= Money())
        TapsIfThere(contract.bigSpendButton) || TapsIfThere(contract.spendButton);
    else if (isUrgent)
        TapsIfThere(contract.adButton);
    Waits([this] { return diary.InFront().View != nullptr; }, 10);
}

void SeasonPlayer::ImprovesMan(PlayerCardDetailPopupView& card)
{
    SelectsTab(card, PlayerCardDetailTab::Status);
    SelectsTab(card, PlayerCardDetailTab::Info);
    RenewsContract(card);
    SelectsTab(card, PlayerCardDetailTab::Level);
    PlayerCardDetailUpgradeTabView* level = card.upgradeTab;
    // Up to three helpings of experience, with a fresh look at the state before each. He stops at
    // the last level, after trying to raise the rank, or when another popup has come over the
    // card.
    for (int tries = 0; tries < 3; ++tries)
    {
        QTest::qWait(400);
        if (!IsOn("Popup/PlayerCardDetail") || level->lastLevelStateObj->IsActive())
            return; // He cannot pay for it.
        // Once he has seen the popup for missing coins, 300 must remain beyond the price: a rank
        // for 500 is bought only with more than 800.
        if (level->readyToUpgradeStateObj->IsActive())
        {
            // Who has once been broke keeps something for contracts.
            if (!diary.HasVisited("Popup/InsufficientBalance") ||
                Money() > level->rankUpCostTxt->Text().toLongLong() + 300)
                TapsIfThere(level->rankUpButton);
            return;
        }
        TapsIfThere(level->addXpLargeButton);
        Waits([this] { return diary.InFront().View != nullptr; }, 10);
    }
}

void SeasonPlayer::TendsSquad()
{
    SquadTabView* squad = IsInSeason() ? OpensSquad() : nullptr; // Its door belongs to the next match.
    if (!squad)
        return;
    std::vector<SquadPlayerElement*> men = CardsIn(squad->board->fieldContainer);
    // Another man has his turn after each match: with eleven on the field, 13 matches give index
    // 13 % 11 = 2. OpensSquad has made sure that the list is not empty.
    TapsIfThere(men[std::size_t(matches) % men.size()]);
    if (Waits([this] { return IsOn("Popup/PlayerCardDetail"); }, 10))
    {
        QTest::qWait(300);
        ImprovesMan(*InSight<PlayerCardDetailPopupView>());
        QTest::qWait(500);
        // The card is closed by habit, while the empty plans keep him on the pages below it. The
        // squad is looked up again afterwards, since the view from before may have been replaced
        // in the meantime.
        GoesOn([this] { return InSight<SquadTabView>() && !IsOn("Popup/PlayerCardDetail"); }, 30,
               {{"Page/NextMatch", [](ViewBase&) {}}, {"Page/MainMenu", [](ViewBase&) {}}});
    }
    if ((squad = InSight<SquadTabView>()) && TapsIfThere(squad->optimizeButton))
        Waits([this] { return diary.InFront().View != nullptr; }, 10);
    GoesHome();
}

void SeasonPlayer::MisplacesMen()
{
    const SquadTabView* squad = OpensSquad();
    if (!squad)
        return;
    std::vector<SquadPlayerElement*> men = CardsIn(squad->board->fieldContainer);
    std::ranges::sort(men, {}, [](const SquadPlayerElement* man) { return man->mapToScene({}).y(); });
    // Sorted from the top of the board to the bottom, the list has the attackers first. With
    // eleven men, number 9 is dragged onto number 0, so a defender and an attacker change places
    // and both stand wrong.
    Drags(men[men.size() - 2], men.front()); // The last is the goalkeeper.
    TapsIfThere(squad->confirmButton);
    Waits([&] { return !squad->confirmCancelContainer->isVisible(); }, 10);
    GoesHome();
}

// Packs.

int SeasonPlayer::OpensPacks(int atMost)
{
    int opened = 0;
    while (opened < atMost && OpensTab(&MainMenuPageView::packTabButton, "Tab/Pack"))
    {
        QTest::qWait(600); // The server says what he still has.
        const auto* shelf = InSight<PackTabView>();
        if (!shelf || shelf->OwnedPacks().empty() || !TapsIfThere(shelf->OwnedPacks().front()))
            break;
        if (!Waits([this] { return !IsOn("Page/MainMenu"); }, 5))
            break;
        bool hasOpened = false;
        int tries = 0;
        // Tearing may need several tries, as the pack is still moving. He gives up when the
        // message is not active or after ten tries, and the count begins anew with each pack.
        const auto tears = [&](ViewBase& view) {
            auto& preview = As<PackPreviewPageView>(view);
            if (!preview.messageObject->IsActive() || ++tries > 10)
                Leaves(view); // His own was gone, and what came into its place is on sale.
            else if (TapsIfThere(preview.tearAnimator))
                QTest::qWait(200);
        };
        const auto watches = [&](ViewBase& view) {
            // That one of these pages was seen is the only proof that a pack was really opened.
            // Without it the loop above ends, or the same pack would be tried over and over.
            hasOpened = true;
            Usually(diary.InFront().Address, view);
        };
        GoesOn([this] { return IsOn("Page/MainMenu"); }, 60,
               {{"Page/PackPreview", tears}, {"Page/PackWalkout", watches}, {"Page/PackOpening", watches}});
        if (!hasOpened)
            break;
        ++opened;
        ++packs;
    }
    return opened;
}

void SeasonPlayer::BuysPack()
{
    if (!OpensTab(&MainMenuPageView::packTabButton, "Tab/Pack"))
        return;
    auto* shelf = InSight<PackTabView>();
    SectionElement* permanent = nullptr;
    if (!Waits([&] { return (permanent = shelf->TryGetBoundSection("pack_permanent")) != nullptr; }, 5))
        return;
    // TapsIfThere refuses what lies outside the window, so the section is scrolled into view
    // before its packs are tried.
    shelf->scrollRect->Reveal(permanent);
    QTest::qWait(400);
    for (const ShopElementView* pack : AllIn<ShopElementView>(permanent))
        if (TapsIfThere(pack->coin->button))
            break;
    QTest::qWait(400);
    GoesHome();
}

void SeasonPlayer::ChangesClub()
{
    bool hasChosen = false;
    const auto opens = [&](ViewBase&) {
        // With more than 1000 coins he takes a new name, otherwise he looks for another shirt.
        // This is the plan for the menu, so it runs again if the popup or page was closed before
        // anything was confirmed.
        if (Money() > 1000)
            Forget(Get<PopupFlow>().ShowAsync(std::make_shared<RenamePopupDataModel>()));
        else
            Forget(Get<PageFlow>().ShowAsync(std::make_shared<EditTeamAccountPageDataModel>()));
        QTest::qWait(500);
    };
    const auto confirms = [&](ViewBase& view, const QQuickItem* button) {
        // One tap on confirm is enough for the errand, even if it is refused. If the same view is
        // still in front after the reply, he leaves it himself, since nothing else would bring him
        // back to the menu.
        hasChosen |= TapsIfThere(button);
        Waits([this] { return diary.InFront().View != nullptr; }, 10);
        QTest::qWait(500);
        if (diary.InFront().View == &view)
            Leaves(view); // He will see what has become of it.
    };
    GoesOn([&] { return hasChosen && IsOn("Page/MainMenu"); }, 60,
           {{"Page/MainMenu", opens},
            {"Page/EditTeamAccount",
             [&](ViewBase& view) {
                 auto& page = As<EditTeamAccountPageView>(view);
                 for (const EditTeamAccountGridItem* shirt : AllIn<EditTeamAccountGridItem>(page.gridContainer))
                     if (!shirt->IsSelected() && TapsIfThere(shirt->button))
                         break;
                 confirms(view, page.confirmButton);
             }},
            {"Popup/Rename", [&](ViewBase& view) {
                 auto& popup = As<RenamePopupView>(view);
                 popup.newNameInput->SetText(QStringLiteral("یاران %1").arg(100 + matches));
                 confirms(view, popup.confirmButton);
             }}});
}

void SeasonPlayer::SellsMan(ViewBase& view)
{
    auto& page = As<SellPlayersPageView>(view);
    // Each call takes one step of a sale, and the steps are tried from the last to the first:
    // confirm, sell, go back after a sale, choose a card. On the first call only the choice is
    // possible, on the next the sell button, then the confirmation, which sets hasSold. With that
    // set he goes back instead of choosing another man, and the mark is cleared for the next
    // visit.
    if (TapsIfThere(page.confirmButton))
    {
        hasSold = true;
        return QTest::qWait(500);
    }
    if (TapsIfThere(page.sellButton))
        return;
    if (hasSold && TapsIfThere(page.backButton)) // There is room now.
        return void(hasSold = false);
    for (const PositionCategory line : CategoryFilters::All)
    {
        TapsIfThere(page.categoryFilters->Button(line));
        QTest::qWait(500);
        // The last ones may lie behind the sale's price.
        if (const auto cards = AllIn<SellPlayerCardElement>(page.gridContainer); !cards.empty())
            return void(TapsIfThere(cards.front()));
    }
}

// Matches.

void SeasonPlayer::PlaysMatch(ViewBase& view)
{
    auto& page = As<HUDPageView>(view);
    // The result comes before the manner, because skipping and watching end on it alike. If the
    // continue button is not ready yet, he falls through to the controls below, and the score is
    // simply noted again at the next pass.
    if (page.bottomBar->resultRoot->isEnabled())
    {
        seenEnd = QStringLiteral("%1 %2:%3 %4")
                      .arg(page.homeTeam->nameText->Text(), page.homeTeam->scoreText->Text(),
                           page.awayTeam->scoreText->Text(), page.awayTeam->nameText->Text());
        if (TapsIfThere(page.bottomBar->continueButton))
            return;
    }
    if (manner == Manner::Skipping)
        return void(TapsIfThere(page.skipProgress->skipButton));
    // The button for fourfold speed lies in a popup that is closed at first. The first pass
    // therefore opens it, the next one finds the button, and from speed 4 on nothing is tapped any
    // more.
    if (Get<MatchOrchestrator>().SpeedMultiplier() < 4 && !TapsIfThere(page.speedPopup->quadButton))
        TapsIfThere(page.speedPopup->openButton);
}

void SeasonPlayer::PreparesMatch(NextMatchPageView& page)
{
    // One pass brings him one step nearer to the kick-off: back from the squad, wait for the
    // server's verdict, close the drawer, then start. If he may not start, he tries one remedy and
    // has the team judged anew at the next pass. The counter is tested before it is raised, so he
    // turns back once it is above mostRemedies, which also ends PlaysNextFixture.
    if (!page.matchContent->IsActive())
        return void(TapsIfThere(page.startTabButton)); // He has been with his squad.
    if (page.readinessBar->Band() == 0 && !page.IsStartEnabled())
        return; // The server is still looking at his team.
    if (page.drawer->IsOpen())
    {
        TapsIfThere(page.drawer->toggleButton);
        QTest::qWait(400);
    }
    if (page.IsStartEnabled())
        TapsIfThere(page.startButton);
    else if (remedies > mostRemedies)
        TapsIfThere(page.backButton);
    else
        switch (remedies++ % 3) // The cheapest first.
        {
        // The counter goes round in threes: 0 looks at a man, 1 changes the lineup, 2 calls the
        // doctor, 3 looks at a man again. A remedy that finds nothing to do still counts, so the
        // round cannot stand still.
        case 0:
            LooksAtMan(page);
            break;
        case 1:
            ChangesLineup(page);
            break;
        default:
            CallsDoctor(page);
        }
    QTest::qWait(300);
}

void SeasonPlayer::LooksAtMan(const NextMatchPageView& page)
{
    // Only the first man whose contract has run out is dealt with, and here his card is merely
    // opened. The renewal is done by the plan for Popup/PlayerCardDetail in PlaysNextFixture.
    for (const NextMatchPlayerRow* man : AllIn<NextMatchPlayerRow>(page.playerContainer))
        if (man->Signs().contains("expired"))
        {
            page.playerScroll->Reveal(man);
            QTest::qWait(300);
            TapsIfThere(man->button);
            Waits([this] { return IsOn("Popup/PlayerCardDetail"); }, 5);
            return;
        }
}

void SeasonPlayer::ChangesLineup(const NextMatchPageView& page)
{
    TapsIfThere(page.teamManagementButton);
    const SquadTabView* squad = nullptr;
    if (!Waits([&] { return (squad = InSight<SquadTabView>()) && diary.InFront().View; }, 10))
        return;
    QTest::qWait(700); // The board comes in.
    TapsIfThere(squad->optimizeButton);
    QTest::qWait(300);
    Waits([this] { return diary.InFront().View != nullptr; }, 10);
    TapsIfThere(page.startTabButton);
}

void SeasonPlayer::CallsDoctor(const NextMatchPageView& page)
{
    TapsIfThere(page.drawer->toggleButton);
    QTest::qWait(400);
    // One blocking issue is enough for a visit. The second tap is left out if the first has
    // already brought up something else, so that it does not land on a popup. The drawer stays
    // open, and PreparesMatch closes it.
    for (const PreMatchIssueElement* check : AllIn<PreMatchIssueElement>(page.issueContainer))
        if (check->IsBlocking() && check->HasFix())
        {
            for (int taps = 0; taps < 2 && IsOn("Page/NextMatch"); ++taps) // The second one pays.
            {
                TapsIfThere(check->fixButton);
                QTest::qWait(300);
            }
            Waits([this] { return diary.InFront().View != nullptr; }, 10);
            return;
        }
}

bool SeasonPlayer::PlaysNextFixture(Manner how)
{
    if (!IsInSeason())
        return false;
    manner = how;
    remedies = 0;
    seenEnd.clear();
    bool isPlaying = false;
    // He is done when he is back in the menu and has either seen the match page or used up his
    // remedies. Without the first part the goal would hold at once, as he starts in the menu. Only
    // a match that was seen counts and gives true; a team that could not be made fit gives false
    // without a failure.
    const bool isBack =
        GoesOn([&] { return (isPlaying || remedies > mostRemedies) && IsOn("Page/MainMenu"); },
               how == Manner::Watching ? 240 : 120,
               {{"Page/MainMenu",
                 [&](ViewBase& view) {
                     if (const auto* tab = InSight<PlayTabView>())
                         TapsIfThere(tab->activeSection->view->nextMatchButton);
                     else // He was sent to the store.
                         TapsIfThere(As<MainMenuPageView>(view).playTabButton);
                     QTest::qWait(300);
                 }},
                {"Page/NextMatch", [&](ViewBase& view) { PreparesMatch(As<NextMatchPageView>(view)); }},
                {"Popup/PlayerCardDetail",
                 [&](ViewBase& view) {
                     RenewsContract(As<PlayerCardDetailPopupView>(view));
                     if (IsOn("Popup/PlayerCardDetail"))
                         Leaves(view);
                 }},
                {"Popup/InsufficientBalance",
                 [&](ViewBase& view) { // For a match he gives his last coins.
                     auto& offer = As<InsufficientBalancePopupView>(view);
                     const bool canPay =
                         offer.coinCostText->Text().toLongLong() <= offer.coinBalanceText->Text().toLongLong();
                     TapsIfThere(canPay ? offer.payButton : offer.cancelButton);
                     QTest::qWait(200);
                 }},
                {"Popup/Energy",
                 [&](ViewBase& view) {
                     // An advert is tried before coins in each offer, and one tap is enough. If
                     // the popup is still there half a second later he closes it, and the way to
                     // the match begins again.
                     for (const EnergyElementPresenter* offer : As<EnergyPopupView>(view).Elements())
                         if (TapsIfThere(offer->view->ad->button) || TapsIfThere(offer->view->coin->button))
                             break;
                     QTest::qWait(500);
                     if (IsOn("Popup/Energy"))
                         TapsIfThere(As<EnergyPopupView>(view).closeButton);
                 }},
                {"Page/HUD", [&](ViewBase& view) {
                     isPlaying = true;
                     PlaysMatch(view);
                 }}});
    matches += isBack && isPlaying;
    return isBack && GoesHome() && isPlaying;
}

// The season.

void SeasonPlayer::JoinsLeague()
{
    if (!SeesSection(LeagueDisplayState::NoLeague))
        return;
    GoesOn([this] { return IsOn("Page/MainMenu") && InSight<ActiveLeagueSectionPresenter>(); }, 60,
           {{"Page/MainMenu",
             [&](ViewBase&) {
                 if (const auto* tab = InSight<PlayTabView>())
                     TapsIfThere(tab->noLeagueSection->selectLeagueButton);
                 QTest::qWait(300);
             }},
            {"Page/League", [&](ViewBase& view) {
                 auto& page = As<LeaguePageView>(view);
                 const QList<QQuickItem*> leagues = page.listContent->childItems();
                 for (QQuickItem* item : leagues)
                     if (auto* league = qobject_cast<LeagueElement*>(item); league && league->IsSelected())
                     {
                         // The error belongs to the league that is selected, so he moves towards
                         // the beginning of the list by one: from index 3 to 2, and from 0 he
                         // stays at 0. The next pass judges the league selected then, until one
                         // without an error can be chosen.
                         if (page.errorText->IsActive()) // Not strong enough: the one before it.
                             TapsIfThere(leagues[std::max<qsizetype>(0, leagues.indexOf(item) - 1)]);
                         else
                             TapsIfThere(league->selectButton);
                         break;
                     }
                 QTest::qWait(500);
             }}});
}

void SeasonPlayer::TakesSeasonsPrize()
{
    if (!SeesSection(LeagueDisplayState::Finished))
        return; // On the way home from the last match he has taken it already.
    // He only opens the result here. The page that follows is answered by Usually, which claims
    // and counts the prize, and the errand ends when the section without a league has taken the
    // place of the finished one.
    GoesOn([this] { return IsOn("Page/MainMenu") && InSight<NoLeagueSectionPresenter>(); }, 60,
           {{"Page/MainMenu", [&](ViewBase&) {
                 if (const auto* tab = InSight<PlayTabView>())
                     TapsIfThere(tab->finishedSection->resultButton);
                 QTest::qWait(300);
             }}});
}
