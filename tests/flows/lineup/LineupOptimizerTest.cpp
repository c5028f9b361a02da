/*
 * Follows a paid lineup optimization from the price check to the squad that is shown afterwards.
 * The optimizer gets a real wallet, spend guard and payments, while the club and the shop are
 * fakes that list the requests they receive. The witness stands in for prompts, toasts and spend
 * reports. After a payment the wallet and the squad are read again, and the tests check this
 * through the recorded calls.
 */
#include "flows/lineup/LineupOptimizer.h"
#include "services/economy/WalletApiDummy.h"
#include "tests/support/FakeClub.h"
#include "tests/support/FakeMarket.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
/// Pays the difference when the test says so.
struct RichPrompt : PurchaseWitness
{
    bool canPay = false;
    Task<bool> ResolveAsync(CurrencyKey, qint64 required, std::function<void()>) override
    {
        // Goes into the same list as the spend reports, so a test sees whether the player was
        // asked, charged or both.
        lines << QStringLiteral("prompt %1").arg(required);
        return Done(canPay);
    }
};

struct LineupOptimizerTest : testing::Test
{
    LineupOptimizerTest()
    {
        // Ties each fact to the method that reads it again, which is why a payment is followed by
        // "wallet", "get" and "owned".
        payments.facts.Keep(Fact::Wallet, wallet, &WalletService::RefreshAsync);
        payments.facts.Keep(Fact::Squad, club.snapshots, &SquadSnapshotService::RefreshAsync,
                            &SquadSnapshotService::MarkOutdated);
        club.Load();
        // Loading the club makes requests of its own, which would otherwise show up in the lists
        // the tests compare.
        club.server.calls.clear();
        club.config.Set(R"({"pricing":{"actions":{"optimizeLineup":50}}})");
        SetMoney(60);
    }
    void SetMoney(qint64 money)
    {
        // Changes only the server's side; the wallet learns of it through the refresh below. The
        // calls are cleared last, once the reply has had time to arrive.
        market.balances.Money = money;
        Forget(wallet.RefreshAsync({}));
        club.frames.Advance(0.05);
        market.calls.clear();
    }
    // Price() is dereferenced unchecked, so the configuration set in the constructor must contain
    // one.
    OptimizeOutcome Optimize() { return club.Get(optimizer.OptimizeAsync(*optimizer.Price(), {})); }

    // The members below are built from those above them, so their order has to stay.
    FakeClub club;
    FakeShopServer market;
    RichPrompt witness;
    WalletService wallet{market, club.logger};
    CurrencyCatalog catalog;
    CurrencySpendGuard guard{wallet, catalog};
    PurchaseAffordability affordability{guard, catalog};
    Payments payments;
    LineupOptimizer optimizer{{{payments.paid, affordability, witness, witness, witness},
                               club.clubs,
                               club.config.service,
                               witness,
                               witness,
                               club.logger}};
};
}

TEST_F(LineupOptimizerTest, ABetterLineupIsPaidForAndIsThereAtTheEnd)
{
    EXPECT_EQ(Optimize(), OptimizeOutcome::Applied);
    EXPECT_THAT(witness.toasts, ElementsAre("ترکیب با 12+ امتیاز بهینه شد."));
    EXPECT_THAT(witness.lines, ElementsAre("sink 50 squad_optimize optimize_lineup"));
    EXPECT_THAT(market.calls, ElementsAre("wallet"));
    EXPECT_THAT(club.server.calls, ElementsAre("optimize", "get", "owned"));
    EXPECT_EQ(club.snapshots.GetSnapshot()->Club().Squad.back().SquadStatus, SquadStatus::Bench);
}

TEST_F(LineupOptimizerTest, AReplySaysWhetherAnythingChanged)
{
    const OptimizeOutcomeReader reader;
    // A reply that does not mention a change counts as applied; only an explicit false means
    // unchanged.
    EXPECT_EQ(reader.OutcomeOf({}), OptimizeOutcome::Applied);
    EXPECT_EQ(reader.OutcomeOf({.Changed = true}), OptimizeOutcome::Applied);
    EXPECT_EQ(reader.OutcomeOf({.Changed = false}), OptimizeOutcome::Unchanged);
}

TEST_F(LineupOptimizerTest, WhoCannotPayIsAskedFirst)
{
    SetMoney(10);
    EXPECT_EQ(Optimize(), OptimizeOutcome::Cancelled);
    EXPECT_THAT(witness.lines, ElementsAre("prompt 50"));
    EXPECT_THAT(club.server.calls, IsEmpty());
    // The balance is still 10, so it is the prompt's consent that lets the same purchase go
    // through.
    witness.canPay = true;
    EXPECT_EQ(Optimize(), OptimizeOutcome::Applied);
}

TEST_F(LineupOptimizerTest, AfterALostAnswerTheSquadIsReadAllTheSame)
{
    // The request is made but its answer never arrives, so the outcome is failed while the squad
    // still has to be read afresh.
    club.server.lost.insert("optimize");
    EXPECT_EQ(Optimize(), OptimizeOutcome::Failed);
    EXPECT_THAT(witness.toasts, IsEmpty()) << "the road has said it";
    const auto& squad = club.snapshots.GetSnapshot()->Club().Squad;
    EXPECT_EQ(std::ranges::find(squad, 31, &SquadMember::CardId)->SquadStatus, SquadStatus::Xi);

    club.server.refused.insert("optimize");
    EXPECT_EQ(Optimize(), OptimizeOutcome::Failed);
    // A refusal is told by one toast, unlike the lost answer above, which added none.
    EXPECT_EQ(witness.toasts.size(), 1);
}

TEST_F(LineupOptimizerTest, NobodyPaysTwiceForTwoTaps)
{
    club.server.held.insert("optimize");
    const Task<OptimizeOutcome> first = optimizer.OptimizeAsync(50, {});
    // The first request is still held, so the second tap ends as cancelled without waiting for it
    // and sends nothing.
    EXPECT_EQ(Optimize(), OptimizeOutcome::Cancelled);
    club.server.Release("optimize");
    EXPECT_EQ(club.Get(first), OptimizeOutcome::Applied);
    EXPECT_EQ(club.server.calls.count("optimize"), 1);
}

TEST_F(LineupOptimizerTest, WhoeverLeavesKeepsWhatHePaidFor)
{
    club.server.held.insert("optimize");
    CancellationSource page;
    const Task<OptimizeOutcome> optimizing = optimizer.OptimizeAsync(50, page.Token());
    // Gives the request time to leave before the page is cancelled. From then on the cancellation
    // must stop neither the purchase nor the reading of the squad.
    club.frames.Advance(0.05);
    page.Cancel();
    club.server.Release("optimize");
    EXPECT_EQ(club.Get(optimizing), OptimizeOutcome::Applied);
    EXPECT_FALSE(club.snapshots.IsOutdated());
}
