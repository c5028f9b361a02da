/*
 * Checks what follows a granted reward: which sources are fetched again, which gains fly and which
 * are reported. A reward is read from JSON and given to the effects, which work through the facts
 * kept by the services and through the gain and report interfaces. One double stands behind them
 * all and writes each touch into a single list, so the tests compare both the choice and the
 * order. Its answers are ready at once.
 */
#include "flows/rewards/RewardEffects.h"
#include "services/economy/WalletService.h"
#include "services/packs/PacksService.h"
#include "tests/support/Payments.h"

#include <gtest/gtest.h>

namespace {
/// Every service that a reward touches writes what it was asked for into one list.
struct Touched : IWalletApi,
                 IPacksApi,
                 ILuckyBoxApi,
                 IExperimentsApi,
                 ICurrencyGainEffect,
                 ICurrencyResourceEventReporter
{
    QStringList list;
    // The experiment group to hand out. It has an effect only when the assignments are fetched
    // after it was changed.
    QString group = ExperimentVariants::CONTROL;
    template <class T>
    Task<Result<T>> Fetched(const char* what, T reply = {})
    {
        list << what;
        return Done(Result<T>::Ok(std::move(reply)));
    }
    Task<Result<WalletResponse>> GetWallet(CancellationToken) override
    {
        return Fetched<WalletResponse>("wallet", {.Energy = EnergyState()});
    }
    Task<Result<WalletResponse>> Convert(ConvertRequest, CancellationToken token) override { return GetWallet(token); }
    Task<Result<OpenPackResponse>> OpenPack(QString, CancellationToken) override
    {
        return Fetched<OpenPackResponse>("open");
    }
    Task<Result<PackInventory>> Inventory(CancellationToken) override { return Fetched<PackInventory>("packs"); }
    Task<Result<PackDetailResponse>> GetPack(QString, CancellationToken) override
    {
        return Fetched<PackDetailResponse>("pack");
    }
    // Noted and then refused each time, to show that boxes are opened even when their list fails
    // to come.
    Task<Result<LuckyBoxList>> List(CancellationToken) override
    {
        list << "boxes";
        return Done(Result<LuckyBoxList>::Fail(GameServerError("common.internal", "INTERNAL", "")));
    }
    Task<Result<LuckyBoxClaimResult>> Claim(qint64, CancellationToken) override
    {
        return Fetched<LuckyBoxClaimResult>("claim");
    }
    // Leaves no entry in the list, so fetching the group does not disturb a comparison.
    Task<Result<ExperimentAssignments>> GetAssignments(CancellationToken) override
    {
        return Done(Result<ExperimentAssignments>::Ok({{{{ExperimentKeys::ENERGY_VS_STAMINA, group}}}}));
    }
    BalanceHold BeginHold(const QString&) override { return {}; }
    void Play(const QString& key, qint64, QQuickItem*) override { list << "fly " + key; }
    void ReportSource(CurrencyKey key, qint64, const QString&, const QString&) override
    {
        list << "told " + CurrencyCatalog::KeyString(key);
    }
    void ReportSink(CurrencyKey, qint64, const QString&, const QString&) override {}
};

struct RewardEffectsTest : testing::Test
{
    static RewardEffects::Bucket Read(const char* text) { return ParseJson(QByteArray(text)).get<RewardBucket>(); }
    QString Refresh(const char* bucket)
    {
        // Starts from an empty list, so the returned words belong to this reward alone, in the
        // order in which things were touched.
        touched.list.clear();
        Forget(effects.RefreshSourcesAsync(Read(bucket)));
        frames.Advance(0.1);
        return touched.list.join(' ');
    }
    RewardEffectsTest()
    {
        // Ties each fact to the service call that renews it. The effects are given just the facts,
        // so without these lines no fetch would show up in the list.
        payments.facts.Keep(Fact::Wallet, wallet, &WalletService::RefreshAsync);
        payments.facts.Keep(Fact::Packs, packs, &PacksService::RefreshInventoryAsync);
        payments.facts.Keep(Fact::LuckyBoxes, boxes, &LuckyBoxService::RefreshAsync);
    }

    FrameLoop frames;
    Touched touched;
    FakeLogger logger;
    WalletService wallet{touched, logger};
    PacksService packs{touched, logger};
    LuckyBoxService boxes{touched, logger};
    LuckyBoxAutoOpenQueue autoOpen;
    ExperimentsService experiments{touched, logger};
    EnergyStaminaExperiment experiment{experiments, logger};
    RewardItems items;
    Payments payments;
    // Borrows the members above and therefore stands below them.
    RewardEffects effects{touched, touched, payments.facts, autoOpen, experiment, items, logger};
};
}

TEST_F(RewardEffectsTest, OnlyWhatTheRewardChangedIsFetched)
{
    const Subscription opening = autoOpen.Requested.Subscribe([this] { touched.list << "open"; });
    EXPECT_EQ(Refresh("{}"), "");
    // A coin amount of 0 changes nothing, so the wallet is left alone and only the packs are
    // fetched.
    EXPECT_EQ(Refresh(R"({"coin":0,"pack":"A"})"), "packs");
    // A list that does not come is no reason to leave the boxes closed.
    EXPECT_EQ(Refresh(R"({"coin":1,"pack":"A","luckyBoxes":[{"level":1,"count":1}]})"), "wallet packs boxes open");
}

TEST_F(RewardEffectsTest, StaminaFliesOnlyForThoseWhoHaveIt)
{
    const RewardEffects::Bucket reward = Read(R"({"energy":1,"stamina_point":2})");
    effects.PlayGains(reward);
    effects.ReportSources(reward, "quest", "q1");
    // Flying and reporting are separate choices: stamina is part of the reward and is reported,
    // yet nothing flies for it here. No assignments have been fetched at this point.
    EXPECT_EQ(touched.list.join(", "), "fly energy, told energy, told stamina");

    touched.group = ExperimentVariants::TREATMENT_A;
    Forget(experiments.FetchAsync({}));
    EnergyStaminaExperiment other(experiments, logger); // The group is settled for a whole launch.
    const RewardEffects theirs{touched, touched, payments.facts, autoOpen, other, items, logger};
    // In the treatment group the same reward yields both keys.
    EXPECT_EQ(theirs.GainKeys(reward), (std::vector<QString>{"energy", "stamina"}));
}
