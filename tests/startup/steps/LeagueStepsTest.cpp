/*
 * Runs the steps that load the league and prepare the next pages, and judges them mostly by the
 * lines they log. The fake API answers from fields that a test sets, while LeagueService keeps its
 * state between runs of the same test. Run clears the log, expects the step to let start-up go on,
 * and returns the new lines. PagesMade sets a league status, refreshes the service and sums up
 * which pages were made.
 */
#include "startup/steps/LeagueSteps.h"
#include "services/league/LeagueApiDummy.h"
#include "startup/steps/MenuSteps.h"
#include "tests/support/ScreenWorld.h"

#include <QRegularExpression>

#include <gtest/gtest.h>

namespace {
// Replaces two answers of the dummy API. The status decides both: with none the player is in no
// league, and asking for offers fails too.
struct Api : LeagueApiDummy
{
    Api() : LeagueApiDummy("https://content.test") {}
    std::optional<LeagueStatus> status; // none: in no league
    bool isBroken = false;
    bool wasAskedForOffers = false;
    Task<Result<std::optional<ActiveLeagueStatus>>> GetActiveLeague(CancellationToken) override
    {
        // Thrown rather than returned as a failed result, so the step has to survive an exception
        // as well.
        if (isBroken)
            throw std::runtime_error("no line");
        std::optional<ActiveLeagueStatus> active;
        if (status)
            active = {.Status = *status};
        return Done(Result<std::optional<ActiveLeagueStatus>>::Ok(active));
    }
    Task<Result<std::vector<LeagueEligibility>>> ListEligibleLeagues(CancellationToken token) override
    {
        wasAskedForOffers = true;
        return status ? LeagueApiDummy::ListEligibleLeagues(token)
                      : Done(Result<std::vector<LeagueEligibility>>::Fail(GameServerError("x", "INTERNAL")));
    }
};

struct LeagueStepsTest : testing::Test
{
    LeagueStepsTest()
    {
        Container& c = world.container;
        c.Instance<IRestLogger>(world.logger);
        c.Instance<ISessionStore>(store);
        c.Instance(league);
        c.Instance(world.pages);
    }
    /// What the step said, and whether start-up goes on.
    template <class Step>
    QStringList Run()
    {
        world.logger.lines.clear();
        std::optional<bool> went;
        // The step is a temporary and no frames pass here, so it must finish within this
        // statement. If it were still waiting, went would stay empty and the check below would
        // fail.
        Forget([](Task<bool> run, std::optional<bool>* went) -> Task<> {
            *went = co_await run;
        }(Step(world.container).RunSelfAsync(), &went));
        EXPECT_EQ(went, true);
        return world.logger.lines;
    }
    std::string PagesMade(std::optional<LeagueStatus> status)
    {
        // Page/SellPlayers is left out on purpose: it is the page that the tests expect to be
        // reported missing.
        for (const char* page : {"Page/MainMenu", "Page/LeagueOverview", "Page/LeagueResult", "Page/League"})
            world.registry.Replace<PresenterBase>(page);
        api.status = status;
        // The prewarm step goes by the state held in the service, so the new status has to be
        // fetched first.
        Forget(league.RefreshAsync({}));
        QStringList pages;
        for (const QString& line : Run<PrewarmStartupStep>().filter(QRegularExpression("Could not|ready")))
            pages << line.section('\'', 1, 1) + (line.startsWith("warn") ? " is missing" : "");
        return pages.join(", ").toStdString();
    }
    ScreenWorld world;
    MemoryPreferences preferences;
    SessionStore store{preferences};
    Api api;
    LeagueService league{api, world.logger};
};
}

TEST_F(LeagueStepsTest, TheLeagueIsLoadedAndOffersOnlyForWhoHasNone)
{
    using Step = LeaguePrefetchStartupStep;
    EXPECT_EQ(Run<Step>(), QStringList{"debug [LeaguePrefetch] No session — skipping league prefetch."});
    // An empty session is enough: the step only skips the league when none is stored.
    store.Save(std::make_shared<GameServerSession>());
    api.isBroken = true;
    EXPECT_EQ(Run<Step>(),
              QStringList{"warn [LeaguePrefetch] prefetch failed (PlayTab defaults to NoLeague): no line"});
    api.isBroken = false;
    api.status = LeagueStatus::Active;
    EXPECT_EQ(Run<Step>(), QStringList{"debug [LeaguePrefetch] Active league state = Active."});
    // While a league is active, its offers are not even asked for.
    EXPECT_FALSE(api.wasAskedForOffers);

    Forget(league.LeaveLeagueAsync({}));
    api.status.reset();
    // The offers fail here, which counts as none cached and still lets start-up go on.
    EXPECT_EQ(Run<Step>(), (QStringList{"debug [LeaguePrefetch] Active league state = NoLeague.",
                                        "warn [LeagueService] ListEligibleLeagues failed (key=x)",
                                        "debug [LeaguePrefetch] Eligible leagues cached (0)."}));
}

TEST_F(LeagueStepsTest, ThePagesThatComeNextAreMadeAheadAndAMissingOneHoldsNobodyUp)
{
    // A finished league needs its result page besides the overview.
    EXPECT_EQ(PagesMade(LeagueStatus::Finished),
              "Page/MainMenu, Page/SellPlayers is missing, Page/LeagueOverview, Page/LeagueResult");
    // Second run in the same world: pages made before are not reported again, the missing one is
    // tried anew, and a player without a league gets Page/League.
    EXPECT_EQ(PagesMade({}), "Page/SellPlayers is missing, Page/League") << "the others are there already";
}

TEST_F(LeagueStepsTest, WhoPlaysALeagueHasItsOverviewAhead)
{
    // The league still runs, so no result page is made.
    EXPECT_EQ(PagesMade(LeagueStatus::Active), "Page/MainMenu, Page/SellPlayers is missing, Page/LeagueOverview");
}
