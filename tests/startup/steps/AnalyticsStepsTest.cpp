/*
 * Checks that events tracked before the analytics services start are held and then delivered in
 * order, that a reload does not repeat the set-up, that a service failing to start holds nobody
 * up, and how experiment variants become marks in the services. A single fake plays all three
 * services and writes each call as a line of text, which the tests compare. Life builds a new
 * container over state that the fixture keeps, so a second Life stands for a reload.
 */
#include "startup/steps/AnalyticsSteps.h"
#include "foundation/tasks/JobQueues.h"
#include "services/analytics/AnalyticsEventsService.h"
#include "services/analytics/AnalyticsMain.h"
#include "services/analytics/ExperimentAnalytics.h"
#include "tests/support/FakeAnalyticsClients.h"
#include "tests/support/FakeLogger.h"
#include "tests/support/ServerRoad.h"

#include <QRegularExpression>

#include <gtest/gtest.h>

namespace {
struct AnalyticsStepsTest : testing::Test
{
    /// One life of the game, as far as the analytics go.
    struct Life
    {
        // Instances belong to the fixture and survive this life, while the singles are made anew
        // and end with it.
        explicit Life(AnalyticsStepsTest& world)
        {
            Container& c = container;
            c.Instance<IStoreTargetSelector>(world.stores);
            c.Instance(world.gameState);
            c.Instance<IRestLogger>(world.road.logger);
            c.Instance<IPreferences>(world.preferences);
            c.Instance<IStartupProgressReader>(world.progress);
            c.Instance<IGameMetricsClient>(world.clients);
            c.Instance<IAppCloudClient>(world.clients);
            c.Instance<IAppStatsClient>(world.clients);
            c.Instance(world.panels);
            c.Single<DeferredAnalyticsReporter>().As<IAnalyticsReporter>();
            c.Single<AnalyticsEventsApiDummy>().As<IAnalyticsEventsApi>();
            c.Single<AnalyticsEventsService, IAnalyticsEventsApi, IRestLogger>();
            reporter = &c.Get<IAnalyticsReporter>();
            // The step is declared before the container, so it cannot be initialised from it in
            // the member list; the optional lets it be built here, once the bindings are in place.
            step.emplace(c);
        }
        void Track(const char* name) { reporter->Track(AnalyticsEventBuilder(name).Build()); }

        std::optional<AnalyticsCoreStartupStep> step; // Like the whole chain, it outlives what it makes.
        Container container;
        IAnalyticsReporter* reporter;
    };
    // Lets one short frame pass and returns only the lines that begin with the given text. The
    // list is emptied on the way, so lines of other services are gone after the call.
    QStringList Calls(const char* service)
    {
        road.frames.Advance(0.02);
        return clients.TakeCalls().filter(QRegularExpression("^" + QString(service)));
    }

    ServerRoad road;
    EngineMainThreadDispatcher mainThread;
    MemoryPreferences preferences;
    FakeAnalyticsClients clients;
    TolvarStoreTargetSelector stores;
    // Outlives each Life: an account type set during one is what the next one reports.
    GameStateMain gameState{preferences};
    StartupProgressService progress;
    PanelVisitTracker panels{gameState.GetLiveEvents(), road.logger};
};
}

TEST_F(AnalyticsStepsTest, WhatWasToldEarlierArrivesFirstAndAReloadBeginsAnew)
{
    {
        Life life(*this);
        life.Track("one");
        life.Track("two");
        // Until the step runs, tracked events are only held.
        EXPECT_TRUE(clients.calls.isEmpty());
        Forget(life.step->RunSelfAsync());
        life.Track("three");
        // Read straight from the list, because Calls would empty it. The two early events come
        // after the activation and before the one tracked later.
        EXPECT_EQ(clients.calls.filter("appStats"), (QStringList{"appStats activate tolvar-local", "appStats event one",
                                                                 "appStats event two", "appStats event three"}));
        EXPECT_EQ(Calls("gameMetrics"),
                  (QStringList{"gameMetrics declare 1 control,treatment_a", "gameMetrics declare 2 Myket",
                               "gameMetrics dimension 2 'Myket'", "gameMetrics dimension 3 'Anonymous'",
                               "gameMetrics initialize", "gameMetrics design one", "gameMetrics design two",
                               "gameMetrics design three"}));
        gameState.GetUserProfileState().SetMatchCount(1);
        gameState.GetUserProfileState().SetUserAccountType(UserAccountType::OldUser);
        // Only the change of account type is sent as a dimension; the new match count causes no
        // such call.
        EXPECT_EQ(Calls("gameMetrics dim"), QStringList{"gameMetrics dimension 3 'OldUser'"});
    }
    // The first Life has ended. A subscription left behind would let these longer-lived objects
    // call into what was destroyed with it.
    EXPECT_FALSE(gameState.GetUserProfileState().PropertyChanged.HasSubscribers());
    EXPECT_FALSE(gameState.GetUserGameState().PropertyChanged.HasSubscribers());
    EXPECT_FALSE(progress.ProgressChanged().HasSubscribers());
    EXPECT_FALSE(panels.VisitStarted.HasSubscribers());
    EXPECT_FALSE(panels.VisitCompleted.HasSubscribers());

    Life next(*this);
    Forget(next.step->RunSelfAsync());
    // No declare and no initialize this time: only the dimensions are sent again, the third with
    // the account type set during the first life.
    EXPECT_EQ(Calls("gameMetrics"),
              (QStringList{"gameMetrics dimension 2 'Myket'", "gameMetrics dimension 3 'OldUser'"}));
}

TEST_F(AnalyticsStepsTest, AServiceThatWillNotStartStopsNobody)
{
    clients.broken << "gameMetrics";
    Life life(*this);
    Forget(life.step->RunSelfAsync());
    life.Track("one");
    EXPECT_EQ(road.logger.Count("[Startup] GameMetrics start failed; continuing without it."), 1);
    // GameMetrics writes its events as design, so these two lines come from the other services,
    // which work on without it.
    EXPECT_EQ(clients.calls.filter("event one").size(), 2);
    // Must not throw either, though the service that would be told of the change never started.
    EXPECT_NO_THROW(gameState.GetUserProfileState().SetUserAccountType(UserAccountType::OldUser));
}

// Who plays, and what

namespace {
// Plays the experiments API itself: whatever stands in reply is what ExperimentsService fetches.
// Told sets an answer and applies it; Apply alone uses the reply as it stands, which is a failure
// until a test changes it.
struct ExperimentAnalyticsTest : testing::Test, IExperimentsApi
{
    Task<Result<ExperimentAssignments>> GetAssignments(CancellationToken) override { return Done(reply); }
    /// What the services are told when the server gives these variants.
    QStringList Told(const ExperimentAssignments::Map& assignments)
    {
        reply = Result<ExperimentAssignments>::Ok({assignments});
        return Apply(ExperimentAnalytics::TagUpdate::Keep);
    }
    QStringList Apply(ExperimentAnalytics::TagUpdate whenUnknown)
    {
        // Must come before Apply, which reads the assignments from the service. The log is cleared
        // in between, so that only lines written by Apply are left to compare.
        Forget(experiments.FetchAsync({}));
        road.logger.lines.clear();
        ExperimentAnalytics(experiments, catalog, road.store, clients, clients, road.logger).Apply(whenUnknown);
        return clients.TakeCalls();
    }
    ServerRoad road;
    Result<ExperimentAssignments> reply = Result<ExperimentAssignments>::Fail(GameServerError("x", "INTERNAL"));
    ExperimentsService experiments{*this, road.logger};
    ExperimentCatalog catalog;
    FakeAnalyticsClients clients;
};
}

TEST_F(ExperimentAnalyticsTest, TheServicesLearnTheVariantsThatTheServerGave)
{
    EXPECT_EQ(
        Told({{"energy_vs_stamina", "treatment_a"}}),
        (QStringList{"appCloud property ab_energy_vs_stamina treatment_a", "gameMetrics dimension 1 'treatment_a'"}));
    EXPECT_EQ(road.logger.lines,
              (QStringList{"warn [ExperimentAnalytics] no stored session; user ID not sent.",
                           "info [ExperimentAnalytics] energy_vs_stamina: AppCloud ab_energy_vs_stamina = treatment_a "
                           "(server).",
                           "info [ExperimentAnalytics] energy_vs_stamina: GameMetrics Dimension01 = treatment_a "
                           "(server)."}));
    // An answer without the experiment means that the player is not enrolled, so both marks are
    // removed instead of keeping treatment_a.
    EXPECT_EQ(Told({}), (QStringList{"appCloud property ab_energy_vs_stamina removed", "gameMetrics dimension 1 ''"}));
    EXPECT_EQ(road.logger.Count("cleared (not enrolled)"), 2);
    // AppCloud takes any of these variants, but GameMetrics rejects treatment_b. Its dimension is
    // emptied, so that the player is not counted under an earlier variant.
    EXPECT_EQ(Told({{"energy_vs_stamina", "treatment_b"}}),
              (QStringList{"appCloud property ab_energy_vs_stamina treatment_b", "gameMetrics dimension 1 ''"}));
    EXPECT_EQ(road.logger.Count("Dimension01 cleared ('treatment_b' rejected)"), 1);
}

TEST_F(ExperimentAnalyticsTest, WithoutAnAnswerTheMarksStayUnlessTheyMustGo)
{
    // With a stored session the user ID is sent as well. AppCloud is broken at first, so only
    // GameMetrics receives it.
    road.SignIn();
    clients.broken << "appCloud";
    const QString user = "gameMetrics user " + road.store.Load()->UserId;
    EXPECT_EQ(Apply(ExperimentAnalytics::TagUpdate::Keep), QStringList{user});
    // One line for each mark: after a failed fetch, Keep touches neither of them.
    EXPECT_EQ(road.logger.Count("kept (fetch failed)"), 2);
    clients.broken.clear();
    // The user ID for both services, then the removed property and the emptied dimension: four
    // calls.
    EXPECT_EQ(Apply(ExperimentAnalytics::TagUpdate::Clear).size(), 4);
    EXPECT_EQ(road.logger.Count("cleared (unknown after account switch)"), 2);
}
