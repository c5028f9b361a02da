/*
 * Raises match steps by hand and checks the lines of commentary that follow. A step travels from
 * the service's NextStepReached to the generator, which picks a template, fills in names, score,
 * minute and area, and raises LineProduced, where the fixture records the text. Goals and the ends
 * of shots wait for separate calls, NotifyGoal and NotifyShotLost. Configure has to come first and
 * writes the kick-off line itself, so line counts in the tests start at one. Templates are picked
 * at random, which is why some tests loop until a line with a name or score turns up.
 */
#include "simulation/commentary/CommentaryGenerator.h"

#include "engine/text/Isolate.h"
#include "simulation/events/FoulEvents.h"
#include "simulation/events/MatchEventRegistry.h"
#include "simulation/events/PlayEvents.h"
#include "simulation/events/ShotEvents.h"
#include "simulation/match/MatchSetupFactory.h"
#include "simulation/match/MatchSimulationService.h"
#include "tests/simulation/support/SampleMatch.h"
#include "tests/support/FakeLogger.h"

#include <QRegularExpression>

#include <gtest/gtest.h>

class CommentaryTest : public testing::Test
{
protected:
    CommentaryTest()
    {
        listening = generator.LineProduced.Subscribe([this](const QString& line, bool isGoal) {
            EXPECT_EQ(line[0], QChar(0x200f)); // It reads from right to left whoever it begins with.
            // Recorded without the leading direction mark, so tests can compare plain text.
            lines << line.mid(1);
            goalLines += isGoal;
        });
    }
    void Configure() { generator.Configure("خانه", "میهمان", home, away, Possession::Home, 0, 0); }
    template <class T>
    void Reach(Possession possession, std::vector<SimulationStep> upcoming = {})
    {
        simulation.NextStepReached.Raise(StepOf<T>(possession), upcoming);
    }
    template <class T>
    SimulationStep StepOf(Possession possession) const
    {
        // 50 seconds into minute 37 still reads as 37' in the lines: the minute is cut off and not
        // rounded.
        return {MatchMinutes(37) + MatchSeconds(50),
                {possession, FieldZone::F_22_Mid, Phase::BuildUp, registry.Get<T>(), FieldSide::Left}};
    }
    /// Home on the right.
    static QString Score(int homeGoals, int awayGoals)
    {
        // Unicode lays out two numbers joined by a hyphen as one left-to-right run, which would
        // put the home goals on the left. The right-to-left mark after the first number breaks
        // that run, and the isolate around the whole sets its direction, so Score(2, 1) appears as
        // 1-2.
        return QStringLiteral("\u2067%1\u200f-%2\u2069").arg(homeGoals).arg(awayGoals);
    }
    static Json TestMap()
    {
        // Some tests lean on the gaps in this map: there is no entry for Corner, one Pass line
        // leaves out the receiver, and "a shot" holds neither name nor score. OWNINGTEAM is in
        // capitals because placeholders are matched whatever their case.
        return ParseJson(QStringLiteral(R"({"templates": {
            "KickOff": ["start <OWNINGTEAM>"], "Pass": ["<owner> to <receiver>", "pass of <owner>"],
            "Shoot": ["<owner> shoots <score> <minute>", "a shot"], "Foul": ["foul of <opponentTeam> in <zone>"],
            "Save": ["saved"], "GoalKick": ["wide"],
            "Goal": ["<scorer> by <assist>", "<scorer>: <score>"]}, "areaNames": {"MiddleThird": "the middle", "FinalThird": "their half", "OpponentBox": "their box"}})"));
    }

    SeededRandom random{3};
    SimulationPhysicsConfig config;
    FakeLogger logger;
    MatchEventRegistry registry{random};
    MatchSimulationService simulation{config, random, logger};
    CommentaryMap map{TestMap()};
    CommentaryGenerator generator{simulation, map, random, logger};
    MatchPlayers home = MatchSetupFactory().BuildMatchPlayers(SampleMatchData()->Home.StartingXI);
    MatchPlayers away = MatchSetupFactory().BuildMatchPlayers(SampleMatchData()->Away.StartingXI);
    Subscription listening;
    QStringList lines;
    int goalLines = 0;
};

TEST_F(CommentaryTest, EachHalfBeginsWithItsLineAndIsToldOnce)
{
    Configure();
    generator.SetSuppressed(true);
    // Configuring again also lifts the silence: the shot raised afterwards produces the third
    // line.
    Configure();
    EXPECT_EQ(lines, (QStringList{"start خانه", "start خانه"}));
    Reach<ShootEvent>(Possession::Home);
    EXPECT_EQ(lines.size(), 3);
    EXPECT_TRUE(lines.back().contains(Score(0, 0)) || lines.back() == "a shot");
}

TEST_F(CommentaryTest, OnePassFollowsFromAnother)
{
    Configure();
    Reach<PassForwardEvent>(Possession::Home);
    ASSERT_TRUE(lines.back().startsWith("pass of ")); // Nobody passes to himself.
    // The name begins after the eight characters of "pass of ".
    std::optional<QString> carrier = lines.back().mid(8);
    for (int i = 0; i < 20; ++i)
    {
        Reach<OffsideEvent>(Possession::Away); // Passes without a word, and the ball stays with whom it was.
        Reach<PassBackwardEvent>(Possession::Home);
        const QStringList names = lines.back().remove("pass of ").split(" to ");
        // When the last line did not name the receiver, the passer is compared with himself, so
        // the check applies only where the carrier is known.
        EXPECT_EQ(names[0], carrier.value_or(names[0]));
        EXPECT_EQ(names.count(names[0]), 1);
        carrier = names.size() == 2 ? std::optional(names[1]) : std::nullopt; // He may not have been named.
    }
}

TEST_F(CommentaryTest, AGoalIsToldWhenItCounts)
{
    Configure();
    Reach<GoalEvent>(Possession::Home);
    // The step with the goal adds nothing to the kick-off line; the goal is told when NotifyGoal
    // is called.
    EXPECT_EQ(lines.size(), 1);
    generator.NotifyGoal({Possession::Away, away[9], nullptr, MatchMinutes(38), 0, 1});
    // With no assist, the template that asks for one must be passed over, which leaves the one
    // with the score.
    EXPECT_EQ(lines.back(), away[9]->Name + ": " + Score(0, 1)); // There was no assist to speak of.
    generator.NotifyGoal({Possession::Away, away[9], nullptr, MatchMinutes(40), 0, 2});
    EXPECT_EQ(lines.back(), away[9]->Name + ": " + Score(0, 2));
    EXPECT_EQ(goalLines, 2);
}

TEST_F(CommentaryTest, WhoScoresHasShot)
{
    Configure();
    std::optional<int> asked;
    // Stands in for whoever decides the scorers. The generator passes the highlight id of the
    // coming goal, and the player returned here must be named as the one who shoots.
    generator.SetScorers([&](Possession team, std::optional<int> id) {
        EXPECT_EQ(team, Possession::Away);
        asked = id;
        return away[9];
    });
    // The goal step has Home in possession although Away scores, because the state after a goal
    // already belongs to the side that kicks off.
    SimulationStep goal = StepOf<GoalEvent>(Possession::Home);
    goal.HighlightId = 7;
    do
        Reach<ShootEvent>(Possession::Away, {goal});
    while (lines.back() == "a shot"); // Not every line has a name.
    EXPECT_TRUE(lines.back().startsWith(away[9]->Name + " shoots"));
    EXPECT_EQ(asked, 7);
}

TEST_F(CommentaryTest, SilenceKeepsTheScore)
{
    Configure();
    generator.SetSuppressed(true);
    // While suppressed, the goal writes no line, but its score of 2-1 must be remembered for the
    // shot told later.
    generator.NotifyGoal({Possession::Home, home[9], nullptr, MatchMinutes(38), 2, 1});
    Reach<ShootEvent>(Possession::Home);
    EXPECT_EQ(lines.size(), 1);
    generator.SetSuppressed(false);
    // The size check makes the loop run at least once, as the last line is still the kick-off; "a
    // shot" is skipped because it carries no score.
    while (lines.back() == "a shot" || lines.size() == 1)
        Reach<ShootEvent>(Possession::Home);
    EXPECT_TRUE(lines.back().endsWith("shoots " + Score(2, 1) + ' ' + Isolate("37'")));
}

TEST_F(CommentaryTest, WhoHasLeftIsNotSpokenOf)
{
    home.resize(3);
    Configure();
    // Player 1 is missing from the new list and player 0 keeps goal, so home[2] is the one left to
    // be named. Twenty passes give a wrong random pick plenty of chances to show.
    generator.SetPlayers({home[0], home[2]}, away);
    for (int i = 0; i < 20; ++i)
    {
        Reach<PassForwardEvent>(Possession::Home);
        EXPECT_FALSE(lines.back().contains(home[0]->Name)); // Nor of goalkeepers.
        EXPECT_FALSE(lines.back().contains(home[1]->Name));
    }
}

TEST_F(CommentaryTest, AMissingTemplateIsOnlyNoted)
{
    Configure();
    Reach<CornerEvent>(Possession::Home);
    EXPECT_EQ(logger.Count("warn [Commentary] No templates for Corner"), 1);
    Reach<FoulEvent>(Possession::Home); // The side that lost the ball to the whistle is the one that fouled.
    EXPECT_EQ(lines.back(), "foul of میهمان in the middle");
}

TEST_F(CommentaryTest, AFoulInTheBoxIsAPenalty)
{
    Configure();
    // The zone is the same for both fouls and only the last event changes, so it is the event that
    // decides between "their half" and "their box".
    const auto foulInFrontOfGoal = [this](const MatchEventPointer& foul) {
        SimulationStep step = StepOf<FoulEvent>(Possession::Home);
        step.matchState.fieldZone = FieldZone::F_24_RightWingMid;
        step.matchState.LastEvent = foul;
        simulation.NextStepReached.Raise(step, {});
        return lines.back();
    };
    EXPECT_EQ(foulInFrontOfGoal(registry.Get<FoulEvent>()), "foul of میهمان in their half");
    EXPECT_EQ(foulInFrontOfGoal(registry.Get<PenaltyFoulEvent>()), "foul of میهمان in their box");
}

TEST_F(CommentaryTest, TheEndOfAShotIsToldWhenTheBallHasArrived)
{
    Configure();
    Reach<SaveEvent>(Possession::Away);
    EXPECT_EQ(lines.size(), 1) << "the ball is on its way";
    // The first call releases the line held back since the save; the second finds nothing waiting
    // and adds none.
    generator.NotifyShotLost();
    generator.NotifyShotLost();
    EXPECT_EQ(lines.mid(1), QStringList("saved"));
    Reach<GoalKickOutEvent>(Possession::Away);
    Reach<FoulEvent>(Possession::Home);
    // The foul forces out the waiting line before its own, so the order is now kick-off, saved,
    // wide, foul.
    EXPECT_EQ(lines.mid(2, 1), QStringList("wide")) << "play went on before it arrived";
    EXPECT_EQ(lines.size(), 4);
    Reach<SaveEvent>(Possession::Away);
    generator.SetSuppressed(true);
    // A shot that ends while the commentary is suppressed leaves no line behind.
    generator.NotifyShotLost();
    EXPECT_EQ(lines.size(), 4);
}

TEST_F(CommentaryTest, AreasCountFromTheGoalOfTheSideWithTheBall)
{
    const ZoneAreaMapper areas;
    // With Home on the right, Away attacks from left to right, so F_20 is its own box and F_24 the
    // opponent's. With Home on the left Away attacks the other way, which puts F_21 in its final
    // third.
    EXPECT_EQ(areas.Map(FieldZone::F_20_LeftWingMid, FieldSide::Right, Possession::Away), FieldArea::OwnBox);
    EXPECT_EQ(areas.Map(FieldZone::F_24_RightWingMid, FieldSide::Right, Possession::Away), FieldArea::OpponentBox);
    EXPECT_EQ(areas.Map(FieldZone::F_21_LeftHalfSpaceMid, FieldSide::Left, Possession::Away), FieldArea::FinalThird);
}

TEST(CommentaryMapTest, TheGamesOwnLinesAreComplete)
{
    const CommentaryMap map = CommentaryMap::Load();
    const QRegularExpression known("<(owner|receiver|owningTeam|opponentTeam|zone|minute|score|scorer|assist)>");
    // The loop relies on KickOff being the last type; one added after it would go unchecked. The
    // same holds for OpponentBox among the areas below.
    for (int type = 0; type <= int(CommentaryEventType::KickOff); ++type)
    {
        EXPECT_GE(map.GetTemplates(CommentaryEventType(type)).size(), 3u) << type;
        // Taken by value because remove edits the line. Once the known placeholders are gone, a
        // remaining '<' gives away a misspelt one.
        for (QString line : map.GetTemplates(CommentaryEventType(type)))
            EXPECT_FALSE(line.remove(known).contains('<')) << qPrintable(line);
    }
    for (int area = 0; area <= int(FieldArea::OpponentBox); ++area)
        EXPECT_FALSE(map.GetAreaName(FieldArea(area)).isEmpty());
}
