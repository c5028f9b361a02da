/*
 * Checks that a purchase or reward brings the same gain when the server dies or the game is closed
 * in the middle of it. One customer first collects the wishes undisturbed and his gains are noted;
 * a second one collects the same list in trouble and must end with equal gains. A wish leads to
 * its place and hands back the taps, so that the trouble can be set up just before they are made.
 * Gains are read from the ledger after it has been compared with the server.
 */
#include "doors/RewardPopups.h"
#include "tests/startup/journeys/Customer.h"
#include "ui/rewards/quests/OnboardingMissionRow.h"
#include "ui/shop/StoreTab.h"

namespace {
using Taps = std::function<void()>;

/// Something that a player wants once.
struct Wish
{
    // Also the key under which the peaceful gain is kept, and the name of the picture taken on
    // failure.
    const char* what;
    /// Leads him there from the menu, and says what he taps. Nothing when it is not to be had any more.
    std::function<Taps(Customer&)> opens;
};

// The member pointer picks which of the cell's price controls is meant. Comes back empty when the
// store, the product or a usable button is missing. The taps hold pointers into the open view, so
// they have to be made before it is left.
Taps FromShelf(Customer& he, const char* shelf, int at, PurchaseControl* ShopElementView::*price)
{
    auto* store = he.Chooses<StoreTabView>(MainMenuTab::Store);
    const ShopElementView* cell = store ? he.FindsProduct(store, shelf, at) : nullptr;
    if (!cell || !(cell->*price)->isVisible() || !(cell->*price)->button->IsInteractable())
        return {};
    return [&he, cell, price] { he.TapsIfThere((cell->*price)->button); };
}

// Stays empty when the first part is, so that a wish which cannot be had is not taken for one that
// can.
Taps Then(const Taps& first, const Taps& next)
{
    if (!first)
        return {};
    return [first, next] {
        first();
        next();
    };
}

/// The calendar's present of his first day.
Taps Present(Customer& he, DailyLoginRewardCell* DailyLoginDayRow::*cell)
{
    auto* calendar = he.Opens<DailyLoginPopupView>(std::make_shared<DailyLoginPopupDataModel>());
    const DailyLoginRewardCell* present = calendar->Rows().front()->*cell;
    if (!present->IsClaimable())
        return {};
    return [&he, present] { he.TapsIfThere(present->claimButton); };
}

const std::vector<Wish>& Wishes()
{
    static const std::vector<Wish> all{
        {"coins for money", [](Customer& he) { return FromShelf(he, "coin", 0, &ShopElementView::iap); }},
        {"the day's present", [](Customer& he) { return Present(he, &DailyLoginDayRow::freeCell); }},
        {"the day's second present, for an advert",
         [](Customer& he) { return Then(Present(he, &DailyLoginDayRow::adCell), [&he] { he.WatchesAdvert(); }); }},
        {"a quest",
         [](Customer& he) -> Taps {
             auto* steps = he.Opens<QuestsPopupView>(std::make_shared<OnboardingPopupDataModel>());
             // The first claimable row is enough; rows already collected are passed over.
             for (QuestElement* row : steps->Rows())
                 if (row->IsClaimable())
                     return [&he, row] { he.TapsIfThere(static_cast<OnboardingMissionRow*>(row)->rewardButton); };
             return {};
         }},
        {"the store's gift", [](Customer& he) { return FromShelf(he, "free_daily", 3, &ShopElementView::free); }},
        {"money for an advert",
         [](Customer& he) {
             return Then(FromShelf(he, "free_daily", 1, &ShopElementView::ad), [&he] { he.WatchesAdvert(); });
         }},
        {"money for coins",
         [](Customer& he) {
             return Then(FromShelf(he, "convert_money", 1, &ShopElementView::coin), [&he] { he.SaysYes(); });
         }},
    };
    return all;
}

/// How much he has of everything that can be counted.
std::map<std::string, qint64> Count(const Json& possessions)
{
    std::map<std::string, qint64> sum{{"men", possessions.at("cards").size()},
                                      {"chests", possessions.at("boxes").size()}};
    for (const auto& [currency, amount] : possessions.at("wallet").items())
        sum[currency] = amount.get<qint64>();
    // Without packs the entry is missing altogether, not zero, and whoever compares two counts has
    // to allow for that.
    for (const Json& pack : possessions.at("packs"))
        sum["packs"] += pack.at("quantity").get<qint64>();
    return sum;
}

enum class Trouble
{
    None,
    ServerDies,
    GameEnds,
};

// Holds the server that both customers of a test use, and the trouble as its parameter.
struct AnyMomentTest : testing::TestWithParam<Trouble>
{
    /// What he has more and less of when he has got what he wanted.
    std::map<std::string, qint64> Gets(Customer& he, const Wish& wish, Trouble trouble)
    {
        const auto before = Count(he.ledger.Possessions());
        auto gained = before;
        bool isDone = false;
        // A try can come to nothing because of the trouble, so he may start over. The first four
        // tries meet the trouble and the last two are left in peace; the loop ends as soon as his
        // possessions have changed.
        for (int tries = 0; tries < 6 && !isDone; ++tries)
        {
            const Taps taps = wish.opens(he);
            // Nothing left to tap although nothing was gained: the check below then fails.
            if (!taps)
                break;
            Meets(he, taps, tries < 4 ? trouble : Trouble::None);
            EXPECT_TRUE(he.GoesHome());
            he.ledger.AgreesWithServer();
            gained = Count(he.ledger.Possessions());
            isDone = gained != before;
        }
        EXPECT_TRUE(isDone) << "he never got it";
        // Turns amounts into differences: 100 before and 150 now leaves 50. A kind he did not have
        // before counts from zero, and what did not change is dropped afterwards.
        for (auto& [what, amount] : gained)
            amount -= before.contains(what) ? before.at(what) : 0;
        std::erase_if(gained, [](const auto& one) { return one.second == 0; });
        return gained;
    }
    /// He taps, and a moment later it happens. Each answer takes its time, so that it comes between two of them.
    void Meets(Customer& he, const Taps& taps, Trouble trouble)
    {
        if (trouble != Trouble::None)
            he.SwitchServer("line", {{"late", 100}, {"delayMs", 1200}, {"seed", he.chance.Range(0, 1'000'000)}});
        // Set before the taps, so that it can strike while they are still being made. The moment
        // is drawn from 0 to 2500 ms against a delay of 1200, so it can come before or after an
        // answer.
        if (trouble == Trouble::ServerDies)
            QTimer::singleShot(he.chance.Range(0, 2500), &server.process, [this] { server.Kill(); });
        taps();
        if (trouble == Trouble::GameEnds)
        {
            QTest::qWait(he.chance.Range(0, 2500));
            he.Leave();
            he.Launch();
            // What was paid for and not fetched is delivered after a while.
            he.SwitchServer("clock", {{"offsetMs", minutesLater += 3 * 60'000}});
            // An empty object takes the delays back before he looks for what is still owed to him.
            he.SwitchServer("line", Json::object());
            he.ComesBack();
        }
        else if (trouble == Trouble::ServerDies)
        {
            // The timer may not have fired yet when the taps are done, and the server must be down
            // before it can be started again.
            EXPECT_TRUE(he.Waits([this] { return server.process.state() == QProcess::NotRunning; }));
            QTest::qWait(he.chance.Range(0, 3000));
            // The same port as before, because the customer keeps the address he was given at the
            // start.
            server.Start(TOLVAR_SERVER, port);
        }
        he.WaitsForAnswer();
    }

    ServerProcess server{TOLVAR_SERVER};
    // Declared after the server, since members are initialised in that order and the port is read
    // from it.
    const quint16 port = server.port;
    // Kept in milliseconds. The sum is sent and not the step: 180000 after the first restart,
    // 360000 after the second.
    qint64 minutesLater = 0;
};
INSTANTIATE_TEST_SUITE_P(Each, AnyMomentTest, testing::Values(Trouble::ServerDies, Trouble::GameEnds),
                         [](const auto& info) { return info.param == Trouble::GameEnds ? "GameEnds" : "ServerDies"; });
}

// The prefix makes GoogleTest skip it unless disabled tests are asked for.
TEST_P(AnyMomentTest, DISABLED_WhatOneGetsInPeaceTheOtherGetsInTrouble)
{
    std::map<std::string, std::map<std::string, qint64>> inPeace;
    // Peace has to come first, as the second round is compared with what it wrote down.
    for (const Trouble trouble : {Trouble::None, GetParam()})
    {
        Customer he{server.Url(), trouble == Trouble::None ? "peace" : "any-moment"};
        // A fatal failure in a helper only leaves the helper, so it is passed on here.
        ASSERT_NO_FATAL_FAILURE(he.SettlesIn());
        for (const Wish& wish : Wishes())
        {
            SCOPED_TRACE(wish.what);
            const auto gained = Gets(he, wish, trouble);
            if (trouble == Trouble::None)
                inPeace[wish.what] = gained;
            else
                EXPECT_EQ(gained, inPeace[wish.what]);
            // Stops at the first failure, while the screen still shows where it happened.
            if (HasFailure())
                return he.TakesPicture(QString::fromUtf8(wish.what).replace(' ', '-'));
            std::printf("%s\n", wish.what);
            // Flushed at once, so that the progress of a long run can be followed even through a
            // pipe.
            std::fflush(stdout);
        }
        he.Leave();
    }
}
