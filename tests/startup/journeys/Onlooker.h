/*
 * Opens one screen of the game after another and checks that it tells the same as the server. Each
 * comparison asks the server through the ledger, writes both sides down as lists of words in one
 * format, and gives Agrees a function that reads the screen until the lists match or time is up. A
 * screen that cannot be read yields an empty list; the comparison then returns false and
 * ComparesScreens runs it from the start, with covered counting these repeats. A real difference
 * is noted as a test failure and does not stop the remaining comparisons. ComparesEnd is used by
 * itself, for the result of one match.
 */
#pragma once

#include "doors/ClubPages.h"
#include "doors/MainMenu.h"
#include "doors/NextMatch.h"
#include "doors/RewardPopups.h"
#include "doors/SellPlayers.h"
#include "services/club/LogoService.h"
#include "simulation/positions/FormationModel.h"
#include "tests/startup/journeys/Ledger.h"
#include "tests/startup/journeys/SeasonPlayer.h"
#include "tests/support/CardsIn.h"
#include "ui/cards/sell/SellPlayersPageView.h"
#include "ui/club/page/ClubManagementPage.h"
#include "ui/currency/CurrencyHeader.h"
#include "ui/mainmenu/MainMenuPoller.h"
#include "ui/mainmenu/play/PlayTab.h"
#include "ui/prematch/nextmatch/NextMatchPageView.h"
#include "ui/rewards/quests/QuestsPopup.h"
#include "ui/shop/PackTab.h"
#include "ui/shop/StoreTab.h"
#include "ui/squad/SquadTabView.h"

/// Reads the player's screens as he does, and compares them with what the server holds.
class Onlooker
{
public:
    Onlooker(SeasonPlayer& player, Ledger& ledger) : player(player), ledger(ledger) {}

    // Each look opens its own screen, so one that returns false can simply be run again. True
    // means that it is finished, whether the screen agreed or a failure was noted. At the end the
    // player is taken home, away from the last page opened.
    void ComparesScreens()
    {
        using Look = bool (Onlooker::*)();
        for (const Look look : {&Onlooker::ComparesMenu, &Onlooker::ComparesBadges, &Onlooker::ComparesQuests,
                                &Onlooker::ComparesStore, &Onlooker::ComparesPacks, &Onlooker::ComparesSquad,
                                &Onlooker::ComparesSelling, &Onlooker::ComparesNextMatch, &Onlooker::ComparesClub})
            while (!(this->*look)())
                ++covered;
        player.GoesHome();
    }
    /// The end of a match as the player saw it: the server has noted the same.
    void ComparesEnd(const QString& seen)
    {
        // Each played fixture replaces the one before, so the last played one in the server's
        // order is compared.
        UserFixture last;
        for (const UserFixture& match : ledger.AsksServer("league_get_table").get<TableView>().UserFixtures)
            if (match.Status == FixtureStatus::Played)
                last = match;
        const QString own = ledger.AsksServer("player_get_club_profile").get<ClubProfileResponse>().ClubName;
        // With 2 goals at home and 1 away this is " 2:1 ". Against Rival, a home match has to end
        // with " 2:1 Rival" and an away match to begin with "Rival 2:1 ", so only the opponent's
        // name is compared. Missing goals become -1, which is no score a match can have.
        const QString goals =
            QStringLiteral(" %1:%2 ").arg(last.Home.Goals.value_or(-1)).arg(last.Away.Goals.value_or(-1));
        // He may have given his club another name since.
        const bool isSame =
            last.Home.Name == own ? seen.endsWith(goals + last.Away.Name) : seen.startsWith(last.Home.Name + goals);
        EXPECT_TRUE(isSame) << "the match ended " << qPrintable(seen) << " for him, and "
                            << qPrintable(last.Home.Name + goals + last.Away.Name) << " on the server";
    }

private:
    using Words = QStringList;

    /// False when something has come over the screen, as a chest does by itself: then he looks again.
    bool Agrees(const char* screen, const std::function<Words()>& read, const Words& real, double seconds = 10)
    {
        // Filled by the condition below and kept after the wait, so that an empty screen can be
        // told from a wrong one and the last reading can be reported.
        Words seen;
        const bool agrees = player.Waits([&] { return (seen = read()) == real; }, seconds);
        // Covered is 0, 1 and 2 at the first three empty readings in a row, and each returns false
        // for another try. At the fourth it is 3, and the empty screen is reported like any other
        // difference.
        if (!agrees && seen.isEmpty() && covered < 3)
            return false;
        covered = 0;
        if (agrees)
            return true;
        player.TakesPicture(QStringLiteral("untrue-") + QLatin1String(screen));
        // Leaves only what differs: with "a, b" on the screen and "a, c" on the server, the
        // message shows b for c.
        const auto without = [](Words words, const Words& others) {
            words.removeIf([&others](const QString& word) { return others.contains(word); });
            return words.join(", ");
        };
        ADD_FAILURE() << "the " << screen << " shows " << qPrintable(without(seen, real)) << " for "
                      << qPrintable(without(real, seen));
        // True in spite of the failure: the difference has been noted, and false would make
        // ComparesScreens open the same screen again.
        return true;
    }
    // For a screen that did not open. Nothing read can equal "anything", so Agrees waits its full
    // time, asks for another try while covered is below 3, and then fails under this screen's
    // name.
    bool IsMissing(const char* screen)
    {
        return Agrees(screen, [] { return Words(); }, {"anything"});
    }
    // Goes home first, so that a page or popup left open by the comparison before does not hide
    // the tab. The tab is asked for through the navigator, not tapped, and gets a moment to come
    // up.
    void GoesTo(MainMenuTab tab)
    {
        player.GoesHome();
        player.Get<MainMenuNavigator>().RequestTab(tab);
        QTest::qWait(300);
    }

    // Compares the state of the league, the strength of the next opponent and the two balances.
    bool ComparesMenu()
    {
        GoesTo(MainMenuTab::Play);
        const Json season = ledger.AsksServer("league_get_active");
        const Json next = ledger.AsksServer("league_get_next_match");
        const Json wallet = ledger.AsksServer("wallet_get");
        // A null answer means that he is in no league. With a season, every status but Active
        // counts as finished.
        LeagueDisplayState state = LeagueDisplayState::NoLeague;
        if (!season.is_null())
            state = season.get<ActiveLeagueStatus>().Status == LeagueStatus::Active ? LeagueDisplayState::Active
                                                                                    : LeagueDisplayState::Finished;
        // Stands for no opponent on both sides: here when the server has no next match, and in the
        // reading when the section shown is not the active one.
        int power = -1;
        if (!next.is_null())
        {
            const auto match = next.get<NextMatch>();
            // The opponent is the side he does not play on: the away club when he is at home,
            // otherwise the home club.
            power = (match.IsHome ? match.Away : match.Home).Strength;
        }
        // Server and screen both go through this one function, so a difference can come only from
        // the values and not from the wording.
        const auto text = [](LeagueDisplayState state, int power, qint64 coins, qint64 money) -> Words {
            return {QStringLiteral("league in state %1").arg(int(state)), QStringLiteral("opponent of %1").arg(power),
                    QStringLiteral("%1 coins").arg(coins), QStringLiteral("%1 money").arg(money)};
        };
        const auto read = [&]() -> Words {
            const auto* tab = player.InSight<PlayTabView>();
            const auto* header = player.InSight<CurrencyHeaderView>();
            if (!tab || !header)
                return {};
            const auto sections = tab->LeagueSections();
            // The sections are all there at once and only one is expected to be active. With none
            // active the reading is empty, which Agrees treats as a screen not ready.
            const auto section = std::ranges::find_if(sections, &VisualElement::IsActive);
            if (section == sections.end())
                return {};
            const bool isActive = *section == tab->activeSection;
            return text((*section)->State(), isActive ? tab->activeSection->view->OpponentPower() : -1,
                        header->TryGetHoldTarget("coin")->DisplayedValue(),
                        header->TryGetHoldTarget("money")->DisplayedValue());
        };
        return Agrees("menu", read, text(state, power, wallet["coin"].get<qint64>(), wallet["money"].get<qint64>()));
    }

    ChainStatus Chain(const char* type)
    {
        return ledger.AsksServer("quests_get_chain", {{"chainType", type}}).get<ChainStatus>();
    }
    // Gives each of the four badges on the play tab one of three words: hidden, with a prize or
    // without. The order must be the same in both lists, since they are not sorted.
    bool ComparesBadges()
    {
        GoesTo(MainMenuTab::Play);
        // For a hidden badge the prize is left out, so a mark remaining on a badge nobody can see
        // makes no difference.
        const auto text = [](const QString& badge, bool isShown, bool hasPrize) {
            return badge + QLatin1String(!isShown ? " hidden" : hasPrize ? " with a prize" : " without a prize");
        };
        // A chain without quests has no badge. The onboarding badge also goes away once all is
        // claimed, while the daily and monthly ones stay, hence the second argument.
        const auto prize = [&](const char* type, bool staysWhenClaimed) {
            const ChainStatus chain = Chain(type);
            const bool isShown = !chain.Quests.empty() && (staysWhenClaimed || !chain.AllClaimed);
            return text(type, isShown, chain.HasClaimable());
        };
        const auto calendar = ledger.AsksServer("daily_login_get").get<DailyLoginStatus>();
        const auto read = [&]() -> Words {
            const auto* tab = player.InSight<PlayTabView>();
            if (!tab)
                return {};
            const auto seen = [&](const char* name, const VisualElement* badge) {
                // Read by name as a Qt property. If the badge has none, toBool gives false, which
                // reads as without a prize.
                return text(name, badge->IsActive(), badge->property("claimReady").toBool());
            };
            return {seen("onboarding", tab->onboardingBadge), seen("daily", tab->dailyRewardBadge),
                    seen("monthly", tab->monthlyQuestsBadge), seen("calendar", tab->dailyLoginBadge)};
        };
        return Agrees("play tab's badges", read,
                      {prize("onboarding", false), prize("daily", true), prize("monthly", true),
                       text("calendar", calendar.Visible, calendar.HasClaimable)});
    }
    // Opens the daily popup and then the monthly one, and compares their rows. If the daily one
    // could not be read, the monthly one is not tried, and both come again in the next round.
    bool ComparesQuests()
    {
        const auto compares = [this](const char* type, const DataModelPointer& popup) {
            // A quest with progress 3 becomes its code and "at 3", followed by ", done" when its
            // prize can be taken and ", paid" when it has been. Paid is asked first, so it wins if
            // both hold.
            const auto text = [](const QuestStatus& quest) {
                return QStringLiteral("%1 at %2%3")
                    .arg(quest.QuestCode)
                    .arg(quest.ProgressCount)
                    .arg(QLatin1String(quest.IsClaimed()     ? ", paid"
                                       : quest.IsClaimable() ? ", done"
                                                             : ""));
            };
            Words real;
            // Neither list is sorted here: the rows must also stand in the order that InOrder
            // gives.
            for (const QuestStatus& quest : Chain(type).InOrder())
                real << text(quest);
            if (real.isEmpty())
                return true; // There is no such popup then.
            player.GoesHome();
            // Not awaited, because the popup has to stay open while it is read. The reading looks
            // for it anew each time and is empty until it is there.
            Forget(player.Get<PopupFlow>().ShowAsync(popup));
            const auto read = [&]() -> Words {
                auto* quests = player.InSight<QuestsPopupView>();
                Words seen;
                if (quests)
                    for (const QuestElement* row : quests->Rows())
                        seen << text(row->Quest());
                return seen;
            };
            return Agrees(type, read, real);
        };
        return compares("daily", std::make_shared<DailyRewardPopupDataModel>()) &&
               compares("monthly", std::make_shared<MonthlyQuestsPopupDataModel>());
    }

    /// What is on sale in a tab, and for what.
    template <class Tab>
    bool ComparesShelf(const char* screen)
    {
        // What the server's product should look like on the shelf, in the same words as shown
        // below. For an ad product Price is the number of films and has to be set: 1 seen of 3
        // gives "1 of 3 films", 3 of 3 gives "taken". Free is asked before all else, so a free
        // product is never expected as taken.
        const auto price = [](const ShopProduct& product) -> QString {
            const int seen = product.Claimed.value_or(0);
            if (product.IsFree())
                return QStringLiteral("رایگان");
            if (product.PurchaseType == ShopPurchaseType::Ad)
                return seen < *product.Price ? QStringLiteral("%1 of %2 films").arg(seen).arg(*product.Price) : "taken";
            return product.Purchased.value_or(false) ? "taken" : PurchaseControl::FormatPrice(product.Price);
        };
        // Reads the same from the cell. The claimed mark comes first, then the films, then the
        // text of whichever price button is active; a cell with none of these gets words that no
        // product has, and so is reported.
        const auto shown = [](const ShopElementView& cell) -> QString {
            if (cell.claimedRoot->IsActive())
                return "taken";
            if (cell.ad->IsActive())
                return QStringLiteral("%1 of %2 films")
                    .arg(cell.property("seen").toInt())
                    .arg(cell.property("adverts").toInt());
            for (const PurchaseControl* control : {cell.iap, cell.coin, cell.free})
                if (control->IsActive())
                    return control->text->Text();
            return "without a price";
        };
        // The tab is needed before the server can be asked, since it names the sections it shows.
        // Products of other sections would otherwise be missing from the shelf.
        Tab* opened = nullptr;
        if (!player.Waits([&] { return opened = player.InSight<Tab>(); }))
            return IsMissing(screen);
        Words real;
        const Json shop = ledger.AsksServer("shop_list", {{"sections", opened->SectionCodes()}});
        for (const Json& section : shop.at("sections"))
            for (const auto& product : section.get<ShopSection>().Products)
                real << product.TitleKey + " for " + price(product);
        // Both lists are sorted, so the order of products on the shelf is not compared, only what
        // is there and its price.
        real.sort();
        const auto read = [&]() -> Words {
            const auto* tab = player.InSight<Tab>();
            Words seen;
            if (tab)
                for (const ShopElementView* cell : SeasonPlayer::AllIn<ShopElementView>(tab->sectionsRoot))
                    seen << cell->titleText->Text() + " for " + shown(*cell);
            seen.sort();
            return seen;
        };
        // A new day brings new gifts, and the menu looks for them once a minute.
        return Agrees(screen, read, real, MainMenuPoller::POLL_INTERVAL_SECONDS + 10);
    }
    bool ComparesStore()
    {
        GoesTo(MainMenuTab::Store);
        return ComparesShelf<StoreTabView>("store");
    }

    // Goes through the filters of the selling page and compares, for each line, the number of
    // cards in the club and the names on the first page, in the server's order.
    bool ComparesSelling()
    {
        player.GoesHome();
        Forget(player.Get<PageFlow>().ShowAsync(std::make_shared<SellPlayersPageDataModel>()));
        if (!player.Waits([this] { return player.InSight<SellPlayersPageView>(); }))
            return IsMissing("selling page");
        const QString owned = QString::number(ledger.AsksServer("cards_owned_list").at("items").size());
        for (const PositionCategory line : CategoryFilters::All)
        {
            // Looked up again for each line, because the page may have been covered or closed
            // since the last one. A tap that cannot be made shows up in the reading, where the
            // chosen filter is checked.
            if (auto* page = player.InSight<SellPlayersPageView>())
                player.TapsIfThere(page->categoryFilters->Button(line));
            // The first page of 20 is enough: the reading stops at the same number.
            const Json men = ledger.AsksServer("cards_owned_list_out_of_squad",
                                               {{"category", int(line)}, {"page", 1}, {"pageSize", 20}});
            Words real{owned + " in the club"};
            for (const Json& man : men.at("items"))
                real << man["displayName"].get<QString>();
            const auto read = [&]() -> Words {
                const auto* page = player.InSight<SellPlayersPageView>();
                // Until the filter has changed, the cards still belong to the line before, so
                // nothing is read.
                if (!page || page->categoryFilters->Chosen() != line)
                    return {};
                // Takes the number before the slash: "28/32" gives 28, and so does
                // "28</color>/32", when the number is coloured.
                static const QRegularExpression count(QStringLiteral("(\\d+)(</color>)?/\\d+"));
                Words seen{count.match(page->capCounterText->Text()).captured(1) + " in the club"};
                // The list already holds the count, so names are added while its size is at most
                // 20: it ends with 21 entries, the count and 20 names.
                for (const SellPlayerCardElement* card :
                     SeasonPlayer::AllIn<SellPlayerCardElement>(page->gridContainer))
                    if (seen.size() <= 20) // He has seen the first page.
                        seen << card->nameText->Text();
                return seen;
            };
            // Ends the whole look, which then begins again with the first line and a freshly
            // opened page.
            if (!Agrees("selling page", read, real))
                return false;
        }
        return true;
    }

    // Compares how many kinds of pack he owns and then, if that could be read, what is on sale in
    // the same tab.
    bool ComparesPacks()
    {
        GoesTo(MainMenuTab::Pack);
        int real = 0;
        // The comparison adds 1 or 0, so this counts kinds and not packs: quantities of 3, 0 and 1
        // make 2.
        for (const Json& pack : ledger.AsksServer("packs_inventory"))
            real += pack["quantity"].get<int>() > 0;
        // No packs at all still give "0 kinds". An empty list is kept for a tab that is not in
        // sight, so the two cannot be confused.
        const auto text = [](std::size_t kinds) -> Words { return {QStringLiteral("%1 kinds").arg(kinds)}; };
        const auto read = [&]() -> Words {
            const auto* shelf = player.InSight<PackTabView>();
            return shelf ? text(SeasonPlayer::AllIn<OwnedPackElement>(shelf).size()) : Words();
        };
        return Agrees("pack tab", read, text(std::size_t(real))) && ComparesShelf<PackTabView>("packs on sale");
    }

    /// Who is hurt, banned or without a contract, as all screens say it.
    Words SignsOf(const PlayerConditionState& man)
    {
        // The number of matches or days is not assumed here: the limit comes from the game's own
        // rules, or from the defaults when it has none loaded.
        const int threshold =
            player.Get<ConditionConfigReader>().Contract().value_or(ContractRulesConfig{}).ExpiringThreshold;
        // The order is fixed as ban, injury, contract, because the words are later joined into one
        // string. Whoever reads signs from a screen has to add them in this order, as
        // ComparesSquad does.
        Words signs;
        if (man.IsSuspended())
            signs << "banned";
        if (!man.IsHealthy())
            signs << (man.InjuryLevel == PlayerInjuryLevel::Minor ? "hurt" : "injured");
        if (const ContractStatus contract = man.ContractStatusFor(threshold); contract != ContractStatus::Ok)
            signs << (contract == ContractStatus::Expiring ? "expiring" : "expired");
        return signs;
    }
    struct Starter
    {
        int Id;
        int Slot;
        Words Signs;
    };
    std::vector<Starter> Starters()
    {
        // Conditions are keyed by InstanceId and looked up by CardId below, the same number under
        // two names. A man the server lists no condition for gets an empty list and so counts as
        // fit.
        std::map<int, Words> signs;
        for (const Json& item : ledger.AsksServer("player_condition_get_squad"))
        {
            const auto man = item.get<PlayerConditionState>();
            signs[man.InstanceId] = SignsOf(man);
        }
        std::vector<Starter> starters;
        // Only men of the first eleven who have a slot are taken; the rest of the squad is not on
        // the pitch.
        for (const SquadMember& man : ledger.AsksServer("userclub_get").get<UserClubResponse>().Squad)
            if (man.SquadStatus == SquadStatus::Xi && man.SlotIndex)
                starters.push_back({man.CardId, *man.SlotIndex, signs[man.CardId]});
        return starters;
    }

    // Describes each man on the pitch by card, level, place and signs, and compares the two sorted
    // lists. One wrong detail therefore makes his whole line differ, and the failure shows it
    // beside the true one.
    bool ComparesSquad()
    {
        GoesTo(MainMenuTab::Squad);
        const int formation = ledger.AsksServer("userclub_get").get<UserClubResponse>().Club.FormationId.value_or(0);
        const auto places = ledger.AsksServer("cards_get_formation", {{"id", formation}}).get<FormationModel>().Slots;
        const Json owned = ledger.AsksServer("cards_owned_list");
        std::map<int, int> levels;
        for (const Json& card : owned.at("items"))
            levels[card["id"].get<int>()] = card["progression"].get<CardProgressionSummary>().Rank;
        // Places are fractions of the pitch, turned into whole percent: 0.5 and 0.25 become 50/25.
        // The rounding keeps tiny differences between floating-point values from counting as
        // another place.
        const auto text = [](int id, QPointF place, const QString& level, const Words& signs) {
            return QStringLiteral("%1 of level %2 at %3/%4 %5")
                .arg(id)
                .arg(level)
                .arg(qRound(place.x() * 100))
                .arg(qRound(place.y() * 100))
                .arg(signs.join(' '));
        };
        Words real;
        for (const Starter& man : Starters())
        {
            // The slot index picks the place in the formation, so it is compared with where the
            // card is anchored and not just with the number of its slot.
            const FormationSlot& slot = places.at(std::size_t(man.Slot));
            real << text(man.Id, {slot.X, slot.Y}, QString::number(levels[man.Id]), man.Signs);
        }
        real.sort();
        const auto read = [&]() -> Words {
            const auto* squad = player.InSight<SquadTabView>();
            if (!squad)
                return {};
            Words men;
            for (const SquadPlayerElement* card : CardsIn(squad->board->fieldContainer))
            {
                Words signs;
                if (card->bannedIcon->IsActive())
                    signs << "banned";
                // The icon tells how bad it is only by its picture, so the names of the images
                // matter here: "severe" means injured and any other hurt. The contract icon below
                // is read in the same way.
                if (card->injuryIcon->IsActive())
                    signs << (card->injuryIcon->Source().contains("severe") ? "injured" : "hurt");
                if (card->contractIcon->IsActive())
                    signs << (card->contractIcon->Source().contains("expired") ? "expired" : "expiring");
                men << text(card->CardId(), card->Anchor(), card->levelBadgeTxt->Text(), signs);
            }
            men.sort();
            return men;
        };
        return Agrees("squad tab", read, real);
    }

    // Compares the signs beside the eleven men on the next match page. Without a next match there
    // is no page to open, and the look is finished at once.
    bool ComparesNextMatch()
    {
        player.GoesHome();
        const Json next = ledger.AsksServer("league_get_next_match");
        if (next.is_null())
            return true;
        Forget(player.Get<PageFlow>().ShowAsync(NextMatchPageBuilder().SetMatch(next.get<NextMatch>()).Build()));
        Words real;
        // A man without signs is expected as "fit". The names are not part of it: the sorted lists
        // tell how many men are fit, banned and so on, not who they are.
        for (const Starter& man : Starters())
            real << (man.Signs.empty() ? QStringLiteral("fit") : man.Signs.join(' '));
        real.sort();
        const auto read = [&]() -> Words {
            const auto* page = player.InSight<NextMatchPageView>();
            if (!page)
                return {};
            Words men;
            for (const NextMatchPlayerRow* row : SeasonPlayer::AllIn<NextMatchPlayerRow>(page->playerContainer))
                men << row->Signs().join(' ');
            men.sort();
            return men;
        };
        return Agrees("next match", read, real);
    }

    // Compares the club's name, the coach's name and the logo, in this order on both sides.
    bool ComparesClub()
    {
        player.GoesHome();
        Forget(player.Get<PageFlow>().ShowAsync(std::make_shared<ClubManagementPageDataModel>()));
        const auto club = ledger.AsksServer("player_get_club_profile").get<ClubProfileResponse>();
        const auto read = [&]() -> Words {
            const auto* page = player.InSight<ClubManagementPageView>();
            if (!page)
                return {};
            return {page->identityCard->clubNameText->Text(), page->identityCard->coachNameText->Text(),
                    page->identityCard->logoImage->Source()};
        };
        // The server knows the logo by its id and the page by its image, so the game's LogoService
        // translates the one into the other.
        return Agrees("club page", read,
                      {club.ClubName, club.CoachName, player.Get<LogoService>().GetLogoSprite(club.LogoId)});
    }

    // Both are only borrowed and have to outlive the onlooker.
    SeasonPlayer& player;
    Ledger& ledger;
    int covered = 0; // in a row
};
