/*
 * Feeds scripted assignments through ExperimentsService to pin when a fetched group begins to
 * count and what it does to the energy display. Assigned returns one stored reply, FetchAsync
 * carries it into the service, and the experiment takes it over at Resolve, so each check of a
 * group needs a fetch and then a resolve. The second test adds match costs and reads the outcome
 * through EnergyVisibility.
 */
#include "services/experiments/Experiments.h"
#include "tests/support/FakeConfig.h"

#include "engine/frames/FrameLoop.h"

#include <gtest/gtest.h>

namespace {
struct Assigned : IExperimentsApi
{
    // A fetch fails until Answer has been called, which gives the tests a player without
    // assignments.
    Result<ExperimentAssignments> reply = Result<ExperimentAssignments>::Fail(GameServerError("x", "INTERNAL"));
    Task<Result<ExperimentAssignments>> GetAssignments(CancellationToken) override { return Done(reply); }
    void Answer(const QByteArray& text)
    {
        reply = Result<ExperimentAssignments>::Ok(ParseJson(text).get<ExperimentAssignments>());
    }
};
}

TEST(ExperimentsTest, ALateAnswerCountsFromTheNextResolvingOn)
{
    FakeLogger logger;
    Assigned api;
    ExperimentsService service(api, logger);
    EnergyStaminaExperiment experiment(service, logger);
    Forget(service.FetchAsync({}));
    // Resolving after a failed fetch does not settle the group for good: treatment_a, fetched
    // later, is still taken at the next Resolve.
    experiment.Resolve();
    api.Answer(R"({"assignments":{"energy_vs_stamina":"treatment_a"}})");
    Forget(service.FetchAsync({}));
    EXPECT_FALSE(experiment.IsStaminaEnabled()) << "a match may be running";
    experiment.Resolve();
    EXPECT_TRUE(experiment.IsStaminaEnabled());
    api.Answer(R"({"assignments":{"energy_vs_stamina":"control"}})");
    Forget(service.FetchAsync({}));
    experiment.Resolve();
    EXPECT_TRUE(experiment.IsStaminaEnabled()) << "one launch, one group";
}

TEST(ExperimentsTest, EnergyShowsOnlyWhereAMatchCostsSome)
{
    struct Case
    {
        const char* reply; // null: no answer
        int configured;
        // Cost of the next match, which outranks the configured one: 5 configured with 0 here
        // hides the energy, 0 configured with 3 here shows it, unless stamina is on.
        std::optional<int> nextMatch;
        bool stamina;
        bool energy;
    };
    for (const Case& c :
         std::initializer_list<Case>{{nullptr, 5, {}, false, true},
                                     {R"({"assignments":{}})", 0, {}, false, false},
                                     {R"({"Assignments":{"energy_vs_stamina":"control"}})", 5, 0, false, false},
                                     {R"({"assignments":{"energy_vs_stamina":"treatment_a"}})", 5, 3, true, false},
                                     {R"({"assignments":{"energy_vs_stamina":"treatment_b"}})", 0, 3, false, true}})
    {
        FrameLoop frames;
        FakeConfig config;
        config.Set(QStringLiteral(R"({"leagues":{"economy":{"matchEnergyCost":%1}}})").arg(c.configured).toUtf8());
        Assigned api;
        if (c.reply)
            api.Answer(c.reply);
        ExperimentsService service(api, config.logger);
        EnergyStaminaExperiment experiment(service, config.logger);
        EnergyVisibility visibility(experiment, config.service);
        Forget(service.FetchAsync({}));
        experiment.Resolve();
        EXPECT_EQ(service.FetchSucceeded(), c.reply != nullptr);
        EXPECT_FALSE(service.TryGetVariant("other"));
        EXPECT_EQ(service.GetVariant("other", "b"), "b");
        EXPECT_EQ(experiment.IsStaminaEnabled(), c.stamina) << (c.reply ? c.reply : "none");
        EXPECT_EQ(visibility.ShowsEnergy(c.nextMatch), c.energy) << (c.reply ? c.reply : "none");
    }
}
