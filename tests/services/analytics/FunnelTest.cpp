/*
 * Runs funnels from trigger to sent event. A test changes the trigger, profile or game state, the
 * steps of the registered funnels react, and their events pass through the dispatcher and the
 * transport manager into Mailbag, which notes the names in the list that Sent empties. Launch
 * replaces the manager, so progress survives only through the preferences. The closing tests cover
 * the triggers that write button and panel names into the state the steps watch, and the reading
 * of their parameters.
 */
#include "engine/assets/AssetCatalog.h"
#include "services/analytics/AnalyticsMain.h"
#include "tests/support/FakeAnalyticsClients.h"
#include "tests/support/LogCapture.h"

#include <gtest/gtest.h>

namespace {
/// Keeps the names of what it is sent.
struct Mailbag : IAnalyticsTransport
{
    explicit Mailbag(QStringList& names) : names(names) {}
    ::TransportKind TransportKind() const override { return TransportKind::AppStats; }
    void Send(const AnalyticsEvent& event, const AnalyticsContext&) override { names << event.EventName; }
    QStringList& names;
};

struct FunnelTest : testing::Test
{
    FunnelTest()
    {
        std::vector<std::unique_ptr<IAnalyticsTransport>> transports;
        transports.push_back(std::make_unique<Mailbag>(sent));
        transport.emplace(std::move(transports));
        // The dispatcher is given the transport manager, so that one has to exist first. Launch
        // comes last because it passes the dispatcher on.
        dispatcher.emplace(std::vector<std::unique_ptr<IPipeline>>(), *transport, AnalyticsContext());
        Launch();
    }
    /// The next start of the game: everything but the preferences is new.
    void Launch()
    {
        // Only the manager is rebuilt. The trigger, profile and game state objects stay, with the
        // values they were last given.
        manager.reset();
        manager.emplace(FunnelSurroundings{*dispatcher, gameState, profile, triggers, clients}, preferences);
    }
    QStringList Sent() { return std::exchange(sent, {}); }
    /// Steps named 1, 2, 3 … that wait for panels of these names.
    static FunnelDefinition Panels(const QString& id, const QStringList& panels)
    {
        FunnelDefinition funnel{id};
        for (const QString& panel : panels)
            funnel.Steps.push_back(Step("PanelVisitStepData", QString::number(funnel.Steps.size() + 1), panel));
        return funnel;
    }
    static FunnelStepDataModel Step(const QString& type, const QString& event, const QString& panel = {})
    {
        FunnelStepDataModel step;
        step.Type = type;
        step.StepName = event;
        step.AnalyticsEvent.emplace(event, AnalyticsCategory::Design);
        step.TargetPanelName = panel;
        return step;
    }

    QStringList sent;
    std::optional<MultiTransportManager> transport;
    std::optional<AnalyticsEventDispatcher> dispatcher;
    MemoryPreferences preferences;
    FakeAnalyticsClients clients;
    UserGameStateUpdater gameState;
    UserProfileStateUpdater profile{preferences};
    AnalyticsTriggerStateUpdater triggers;
    LogCapture log;
    std::optional<FunnelManager> manager;
};
}

// Visiting "c" matches step C whatever the case, and completes A and B before it, so 1, 2 and 3
// are sent in order. Names must match as a whole: "Dd" does not complete D. Going back to a
// completed step sends nothing.
TEST_F(FunnelTest, ALaterStepCompletesTheEarlierOnesFirst)
{
    manager->RegisterFunnel(Panels("f", {"A", "B", "C", "D"}));
    QStringList told;
    Subscriptions links;
    links += manager->FunnelStarted.Subscribe([&](Funnel& f) { told << "started " + f.FunnelDefinition.FunnelId; });
    links += manager->FunnelCompleted.Subscribe([&](Funnel&) { told << "completed"; });
    triggers.SetVisitedPanel("c");
    EXPECT_EQ(Sent(), (QStringList{"1", "2", "3"}));
    triggers.SetVisitedPanel("A");
    triggers.SetVisitedPanel("Dd");
    triggers.SetVisitedPanel("");
    EXPECT_TRUE(Sent().isEmpty());
    triggers.SetVisitedPanel("D");
    EXPECT_EQ(Sent(), QStringList{"4"});
    EXPECT_EQ(told, (QStringList{"started f", "completed"}));
    Launch();
    manager->RegisterFunnel(Panels("f", {"A"}));
    triggers.SetVisitedPanel("A");
    EXPECT_EQ(Sent(), QStringList{"1"}); // Nothing was kept.
}

// Visiting B stores a 1 for steps 1 and 2, so after the next launch A sends nothing and C sends
// only its own event. With ResetOnCompletion the finished funnel writes 0 for its steps, and they
// can be completed again from the following launch on.
TEST_F(FunnelTest, APersistentStepCompletesOnceForAnInstall)
{
    FunnelDefinition funnel = Panels("f", {"A", "B", "C"});
    funnel.EnablePersistence = true;
    manager->RegisterFunnel(funnel);
    triggers.SetVisitedPanel("B");
    EXPECT_EQ(preferences.GetInt("Funnel_f_Step_2_Completed"), 1);
    EXPECT_FALSE(preferences.HasKey("Funnel_f_Step_3_Completed"));
    Sent();
    Launch();
    funnel.ResetOnCompletion = true;
    manager->RegisterFunnel(funnel);
    triggers.SetVisitedPanel("A");
    EXPECT_TRUE(Sent().isEmpty());
    triggers.SetVisitedPanel("C");
    EXPECT_EQ(Sent(), QStringList{"3"});
    for (const char* step : {"1", "2", "3"})
        EXPECT_EQ(preferences.GetInt(QStringLiteral("Funnel_f_Step_%1_Completed").arg(step), -1), 0);
    triggers.SetVisitedPanel("C"); // It rests until the next launch.
    EXPECT_TRUE(Sent().isEmpty());
    Launch();
    manager->RegisterFunnel(funnel);
    triggers.SetVisitedPanel("A");
    EXPECT_EQ(Sent(), QStringList{"1"});
}

TEST_F(FunnelTest, WhatAStepsCompletionSetsOffWaitsForItsNextChange)
{
    FunnelDefinition funnel = Panels("f", {"A", "B"});
    funnel.Steps.push_back(Step("CustomMilestoneStepData", "3"));
    funnel.Steps[2]->TargetMilestoneName = "Cup";
    manager->RegisterFunnel(funnel);
    const Subscription link = manager->FunnelStepCompleted.Subscribe([this](Funnel&, FunnelStep& step) {
        // This runs while the visit to B is still completing steps 1 and 2. The milestone fits
        // step 3, but the step does not react to a change made in the middle of that work. Setting
        // the same value again later completes it, so an unchanged value must still be announced.
        if (step.Data().StepId == 1)
            triggers.SetCustomMilestone("Cup");
    });
    triggers.SetVisitedPanel("B");
    EXPECT_EQ(Sent(), (QStringList{"1", "2"}));
    triggers.SetCustomMilestone("Cup");
    EXPECT_EQ(Sent(), QStringList{"3"});
}

TEST_F(FunnelTest, EachKindOfStepWatchesItsOwn)
{
    const auto add = [this](FunnelStepDataModel step) {
        // Puts the step into a funnel of its own, so no step can complete another one.
        manager->RegisterFunnel({step.StepName, {}, {}, false, false, {step}});
    };
    const auto count = [&](const char* type, const char* event, ComparisonType comparison, int target) {
        FunnelStepDataModel step = Step(type, event, "Result");
        step.ComparisonType = comparison;
        step.TargetMatchCount = target;
        add(step);
    };
    count("MatchCountStepData", "first", ComparisonType::Equal, 1);
    count("MatchCountStepData", "fourth", ComparisonType::MoreThan, 3);
    // The count is 0 when this is registered, which would fit "less than 1", but steps look at
    // changes and the first change is already to 1.
    count("MatchCountStepData", "never", ComparisonType::LessThan, 1);
    count("GameStartTimeStepData", "began", ComparisonType::Equal, 1);
    count("GameEndTimeStepData", "ended", ComparisonType::Equal, 1);
    count("PanelVisitMatchCountStepData", "result", ComparisonType::Equal, 2);
    FunnelStepDataModel half = Step("StartupProgressMilestoneStepData", "half");
    half.TargetPercent = 50;
    add(half);
    FunnelStepDataModel milestone = Step("CustomMilestoneStepData", "milestone");
    milestone.TargetMilestoneName = "Cup";
    add(milestone);
    FunnelStepDataModel stage = Step("NetworkStageStepData", "stage");
    stage.TargetNetworkConnectionStage = "ZoneLogin";
    add(stage);
    add(Step("UserAccountTypeDimensionStepData", "account"));
    add(Step("NoSuchStepData", "nothing"));

    triggers.SetStartupProgress(40);
    // Progress may jump past the target: 40 is below 50, and 75 completes the step without 50 ever
    // being set.
    triggers.SetStartupProgress(75);
    EXPECT_EQ(Sent(), QStringList{"half"});
    triggers.SetCustomMilestone("");
    // The network stage is compared with regard to case, unlike the milestone, where "cup" below
    // completes "Cup".
    triggers.SetNetworkConnectionStage("zonelogin");
    EXPECT_TRUE(Sent().isEmpty());
    triggers.SetCustomMilestone("cup");
    triggers.SetNetworkConnectionStage("ZoneLogin");
    EXPECT_EQ(Sent(), (QStringList{"milestone", "stage"}));
    profile.SetMatchCount(1);
    gameState.SetLastGameStartTime(100);
    EXPECT_EQ(Sent(), (QStringList{"first", "began"}));
    gameState.SetLastGameEndTime(200);
    // This visit comes at match count 1 and does not complete "result", which needs a visit while
    // the count is 2.
    triggers.SetVisitedPanel("Result");
    EXPECT_EQ(Sent(), QStringList{"ended"});
    profile.SetMatchCount(2);
    triggers.SetVisitedPanel("Result");
    EXPECT_EQ(Sent(), QStringList{"result"});
    profile.SetMatchCount(4);
    EXPECT_EQ(Sent(), QStringList{"fourth"});

    // The client now fails, so the step logs the error, sends nothing and stays open. Once the
    // client works again, the next account type completes it, and the change after that is no
    // longer reported.
    clients.broken << "gameMetrics";
    profile.SetUserAccountType(UserAccountType::NewUser);
    EXPECT_TRUE(Sent().isEmpty());
    EXPECT_EQ(log.lines, QStringList{"error [UserAccountTypeDimensionStep] Error in 'account': out of order"});
    clients.broken.clear();
    profile.SetUserAccountType(UserAccountType::OldUser);
    profile.SetUserAccountType(UserAccountType::NewUser);
    EXPECT_EQ(Sent(), QStringList{"account"});
    EXPECT_EQ(clients.calls, QStringList{"gameMetrics dimension 3 'OldUser'"});
}

// Steps are numbered by their place in the list. The empty second place is skipped with a warning,
// yet C is still stored as step 3, so stored progress keeps its meaning.
TEST_F(FunnelTest, AMissingStepKeepsItsPlaceInTheCount)
{
    FunnelDefinition funnel = Panels("f", {"A", "B", "C"});
    funnel.Steps[1].reset();
    funnel.EnablePersistence = true;
    manager->RegisterFunnel(funnel);
    EXPECT_EQ(log.lines, QStringList{"warning [FunnelFactory] Step at index 1 is null, skipping."});
    triggers.SetVisitedPanel("C");
    EXPECT_EQ(preferences.GetInt("Funnel_f_Step_3_Completed"), 1);
    manager->ResetFunnel("g");
    EXPECT_EQ(log.lines.last(), "warning [FunnelManager] Funnel 'g' not found");
    manager->ResetAllFunnels();
    EXPECT_EQ(preferences.GetInt("Funnel_f_Step_3_Completed"), 0);
}

// Checks the settings that ship with the game: the factory must know the type of each step, and
// each event must carry "progression02". ASSERT stops the test before a missing step or event is
// dereferenced.
TEST_F(FunnelTest, TheGamesOwnFunnelsHaveOnlyStepsThatExist)
{
    const auto settings = AssetCatalog::LoadData("AnalyticsSetting")->get<AnalyticsSettings>();
    EXPECT_EQ(settings.enabledTransports,
              TransportKind::GameMetrics | TransportKind::AppCloud | TransportKind::AppStats | TransportKind::Server);
    EXPECT_FALSE(settings.activeFunnels.empty());
    FunnelFactory factory({*dispatcher, gameState, profile, triggers, clients}, preferences);
    for (const FunnelDefinition& funnel : settings.activeFunnels)
    {
        EXPECT_FALSE(funnel.FunnelId.isEmpty());
        for (const auto& step : funnel.Steps)
        {
            ASSERT_TRUE(step);
            EXPECT_TRUE(factory.CreateStep(step->Type)) << step->StepName.toStdString();
            EXPECT_FALSE(step->StepName.isEmpty());
            ASSERT_TRUE(step->AnalyticsEvent);
            EXPECT_TRUE(step->AnalyticsEvent->Parameter("progression02")) << step->StepName.toStdString();
        }
    }
}

// Triggers

namespace {
struct SomeTrigger : AnalyticsTrigger
{
    explicit SomeTrigger(std::vector<AnalyticsParameter> parameters = {})
    {
        TriggerId = "t";
        AnalyticsTriggerData.parameterList = std::move(parameters);
    }
    using AnalyticsTrigger::FireTrigger;
};
}

// The manager picks up triggers that exist when it is created, so button works without being
// registered. Registering it again must not double its reports.
TEST(AnalyticsTriggerTest, TriggersOfALoadedSceneLeaveTheirNamesInTheState)
{
    LogCapture log;
    GameLiveEventsUpdater scenes;
    SomeTrigger button({{"PanelName", "Shop"}, {"ButtonName", "buy"}, {"", "x"}});
    SomeTrigger broken({{"ButtonName", "a"}, {"ButtonName", "b"}});
    auto manager = std::make_unique<AnalyticsTriggerManager>(scenes);
    QStringList told;
    const Subscription link = manager->GetTriggerState().PropertyChanged.Subscribe(
        [&](FeatureState&, const QString& property) { told << property; });
    button.IsEnabled = false;
    button.FireTrigger();
    button.IsEnabled = true;
    EXPECT_TRUE(told.isEmpty());
    manager->RegisterTrigger(button); // a second time
    button.FireTrigger();
    EXPECT_EQ(std::exchange(told, {}), (QStringList{"LastClickedButtonName", "LastVisitedPanelName"}));
    // A parameter name given twice makes the whole trigger fail: one line is logged and the state
    // stays as it was.
    broken.FireTrigger();
    EXPECT_TRUE(told.isEmpty());
    EXPECT_EQ(log.lines.size(), 1);

    auto late = std::make_unique<SomeTrigger>(std::vector<AnalyticsParameter>{{"PanelName", "Late"}});
    late->FireTrigger();
    EXPECT_TRUE(told.isEmpty());
    // A trigger made after the manager is unknown to it until the scene name is set, which makes
    // the manager look for triggers again.
    scenes.SetCurrentSceneName("Main");
    late->FireTrigger();
    EXPECT_EQ(manager->GetTriggerState().LastVisitedPanelName(), "Late");
    late.reset();
    // Looks for triggers once more after one has been destroyed, so the manager must not keep
    // using it. The last call fires a trigger whose manager is gone.
    scenes.SetCurrentSceneName("Main");
    manager.reset();
    button.FireTrigger();
}

// The type of the default decides how the text is read. Text that does not fit, such as "home" for
// a number, gives the default, just as a missing name does.
TEST(AnalyticsTriggerTest, ParametersAreReadAsWhatTheyAreWantedFor)
{
    const AnalyticsTriggerData data{{{"count", "42"}, {"name", "home"}, {"on", "true"}, {"share", "0.5"}}};
    EXPECT_EQ(data.GetParam("count", 1), 42);
    EXPECT_EQ(data.GetParam("name", 1), 1);
    EXPECT_EQ(data.GetParam("missing", 7), 7);
    EXPECT_TRUE(data.GetParam("on", false));
    EXPECT_TRUE(data.GetParam("name", true));
    EXPECT_FLOAT_EQ(data.GetParam("share", 1.0f), 0.5f);
    EXPECT_EQ(data.GetParam("name", QString()), "home");
}
