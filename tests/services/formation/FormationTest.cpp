/*
 * Runs FormationService against a scripted server to pin how formations and positions are loaded,
 * kept and handed out. A load needs both the formation list and the position config; once both
 * have come, later questions are answered without a request, while a load that lacks one half
 * gives nothing and is tried again. The fixture sets both answers before a test starts, and a test
 * may replace or hold one. The last test puts the built-in dummy in place of the server.
 */
#include "services/formation/FormationService.h"
#include "tests/support/ScriptedServer.h"

#include <gtest/gtest.h>

class FormationTest : public testing::Test
{
protected:
    FormationTest()
    {
        server.answers["cards_list_formations"] =
            R"([{"id":7,"displayName":"4-4-2","slots":[{"code":0,"x":0.5,"y":0.115}]},{"id":8,"displayName":"old"},
                {"id":8,"displayName":"4-5-1"}])";
        server.answers["cards_get_position_config"] =
            R"({"gridRows":5,"gridCols":6,"positions":[{"code":"CBL","category":"DEF"}]})";
    }
    Result<FormationModel> Get(int id)
    {
        std::optional<Result<FormationModel>> result;
        Forget([](Task<Result<FormationModel>> task, std::optional<Result<FormationModel>>* result) -> Task<> {
            *result = co_await task;
        }(formations.GetFormationAsync(id, {}), &result));
        // The scripted answers arrive as the frames advance. If the task were not done by then,
        // value() would throw instead of returning something half made.
        server.frames.Advance(1);
        return result.value();
    }

    ScriptedServer server;
    FormationGameServerApi api{server.services};
    FormationService formations{api, server.logger};
};

TEST_F(FormationTest, ManyAskAndTheServerIsAskedOnce)
{
    // Left unfinished on purpose, so that Get(8) joins a load already under way. Together with two
    // questions for the unknown id 9 this still makes one request of each kind.
    const Task<Result<FormationModel>> first = formations.GetFormationAsync(7, {});
    EXPECT_EQ(Get(8).Value().DisplayName, "4-5-1"); // The later one of an id holds.
    EXPECT_TRUE(first.IsDone());
    EXPECT_EQ(Get(9).Error().Key, "client.not_found");
    EXPECT_EQ(Get(9).Error().DebugMessage, "Formation 9 not found");
    EXPECT_EQ(server.Requests("cards_list_formations"), QList<QByteArray>{"{}"});
    EXPECT_EQ(server.Requests("cards_get_position_config"), QList<QByteArray>{"{}"});
}

TEST_F(FormationTest, HalfAnAnswerIsNone)
{
    // Keeps the good answer for later and puts "null" in its place, so that the formation list
    // succeeds and only the config fails.
    const QByteArray config = std::exchange(server.answers["cards_get_position_config"], "null");
    EXPECT_FALSE(Get(7).IsSuccess());
    EXPECT_EQ(server.logger.Count("error Failed to fetch position config"), 1);
    int given = 0;
    formations.BindFormations([&](const auto&) { ++given; }, {});
    server.frames.Advance(1);
    EXPECT_EQ(given, 0);
    EXPECT_EQ(server.logger.Count("error Formations unavailable"), 1);

    server.answers["cards_get_position_config"] = config;
    EXPECT_TRUE(Get(7).IsSuccess());
    // One request for each of the two failed loads and one for the good one: a failure is not
    // remembered, and a list that came without its config is fetched again.
    EXPECT_EQ(server.Requests("cards_list_formations").size(), 3);
}

TEST_F(FormationTest, WhatIsAskedForComesOnceUnlessItIsNotWantedAnyMore)
{
    int formation = 0;
    int config = 0;
    int unwanted = 0;
    CancellationSource stop;
    server.held = {"cards_list_formations"};
    formations.BindFormation(7, [&](const FormationModel& given) { formation += given.Id; }, {});
    formations.BindFormation(
        7, [&](const FormationModel&) { ++unwanted; }, stop.Token());
    formations.BindPositionConfig([&](const PositionConfig& given) { config += int(given.Positions.size()); }, {});
    formations.BindFormation(99, [&](const FormationModel&) { ++unwanted; }, {});
    formations.BindFormation(7, nullptr, {});
    // Cancelled after binding but before the list arrives, so the callback has to be dropped at
    // delivery.
    stop.Cancel();
    server.AnswerHeld();
    // The ids are added up, so 7 proves a single call; a second one would make 14. The null
    // callback bound to the same formation must do no harm.
    EXPECT_EQ(formation, 7);
    EXPECT_EQ(config, 1);
    EXPECT_EQ(unwanted, 0);
    EXPECT_EQ(server.logger.Count("warn Formation 99 not found in cache"), 1);
}

TEST_F(FormationTest, PositionsAreSortedOut)
{
    using enum PositionCode;
    const PositionConfig config{{}, {{CB, "CB", PositionCategory::Defender}}};
    EXPECT_EQ(formations.GetPositionCategory(&config, CB), PositionCategory::Defender);
    // Without a config the answer is Striker too, but silently; only a position missing from an
    // existing config is worth a warning.
    EXPECT_EQ(formations.GetPositionCategory(nullptr, CB), PositionCategory::Striker);
    EXPECT_EQ(server.logger.Count("Position"), 0);
    EXPECT_EQ(formations.GetPositionCategory(&config, LB), PositionCategory::Striker);
    EXPECT_EQ(server.logger.Count("warn Position LB not found in PositionConfig, defaulting to Striker"), 1);
    // The first of each display group stays in its place and later ones are dropped.
    EXPECT_EQ(FormationService::DeduplicateByDisplayGroup({CM, ST, CM, GK, ST}), (std::vector{CM, ST, GK}));
    // PlaysIn is given no config, so the service has to load its own first.
    Get(7);
    EXPECT_TRUE(formations.PlaysIn(PositionCategory::Defender, {ST, CB}));
    EXPECT_FALSE(formations.PlaysIn(PositionCategory::Midfielder, {ST, CB}));
    EXPECT_TRUE(FormationService::IsOutOfPreferredPosition(CB, {LB, RB}));
    EXPECT_FALSE(FormationService::IsOutOfPreferredPosition(CB, {LB, CB}));
    // No preferences at all means no position is a wrong one.
    EXPECT_FALSE(FormationService::IsOutOfPreferredPosition(CB, {}));
}

TEST_F(FormationTest, TheBuiltInFormationsAreWhole)
{
    FormationApiDummy dummy;
    FormationService builtIn(dummy, server.logger);
    std::vector<FormationModel> all;
    builtIn.BindFormations([&](const std::vector<FormationModel>& given) { all = given; }, {});
    server.frames.Advance(1);
    ASSERT_EQ(all.size(), 11u);
    for (const FormationModel& formation : all)
    {
        // Stops here on a wrong size, so that the first slot is not read from an empty list.
        ASSERT_EQ(formation.Slots.size(), 11u) << qPrintable(formation.DisplayName);
        EXPECT_EQ(formation.Slots[0].Code, PositionCode::GK);
    }
    EXPECT_EQ(all[6].DisplayName, "4-4-2");
}
