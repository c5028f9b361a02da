/*
 * Checks what is shown of a match: the kits, the marks for whistle, card and offside line, and the
 * sprites drawn for a PitchFrame. Kits are plain results of DressTeams. The marks run on the
 * FrameLoop, so their tests advance it and read the look at chosen moments. PitchShow gets its
 * time step as an argument and carries state from one draw to the next; its tests change the
 * frame, draw for a while and find the sprites again by their picture.
 */
#include "simulation/visuals/show/PitchShow.h"

#include "engine/frames/FrameLoop.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {
const QColor white(0xf4, 0xf7, 0xfb), red("#c62f3b"), blue("#1e5ad9"), green("#27a05a"), black("#2b2b30");

// The first club carries the flag of the player's own team and keeps its colours; the second is
// the one that may have to change.
std::array<Kit, 2> Dress(const QColor& fill, const QColor& outline, const QColor& opponent,
                         const QColor& opponentOutline)
{
    return DressTeams({ClubColours{fill, outline, true}, ClubColours{opponent, opponentOutline, false}});
}

double Distance(QPointF a, QPointF b)
{
    return std::hypot(a.x() - b.x(), a.y() - b.y());
}
}

TEST(KitsTest, TeamsThatWouldWearTheSameCanBeToldApart)
{
    EXPECT_EQ(Dress(red, white, blue, white)[1].Fill, blue) << "no reason to change";
    EXPECT_EQ(Dress(red, white, red, blue)[1].Fill, blue) << "the opponent turns its colours round";
    EXPECT_EQ(Dress(red, white, red, red)[1].Fill, white) << "both colours would be lost";
    // Both colours of the opponent are the white that the player wears, so neither helps and a
    // dark colour steps in.
    EXPECT_EQ(Dress(white, red, white, white)[1].Fill, QColor(0x0a, 0x12, 0x20));
    EXPECT_EQ(Dress(red, white, red, QColor("#0e5c3e"))[1].Fill, white) << "nobody plays in the colour of grass";
    for (const char* grass : {"#0f5b3c", "#1e8a4c", "#1c7a3f", "#159a54"}) // in the shade and in the light
        EXPECT_EQ(Dress(red, white, QColor(grass), white)[1].Fill, white) << grass;
    EXPECT_EQ(Dress(red, white, red, blue)[0].Fill, red) << "the player's own team never changes";

    // The flag decides who keeps his kit, not the place in the array. Here the second club is the
    // player's own, and the first turns to its outline.
    const auto right = DressTeams({ClubColours{red, blue, false}, ClubColours{red, white, true}});
    EXPECT_EQ(right[1].Fill, red);
    EXPECT_EQ(right[0].Fill, blue);
}

TEST(KitsTest, NumbersAndRingsCanBeSeen)
{
    EXPECT_EQ(Dress(blue, white, red, white)[0].Digits, white);
    // An outline this close to the fill could not be read as digits, so the dark colour is used.
    EXPECT_EQ(Dress(green, QColor("#2f9a58"), red, white)[0].Digits, QColor(0x0a, 0x12, 0x20));
    EXPECT_EQ(Dress(red, black, blue, white)[0].Ring, white) << "a dark ring is lost in the grass";
}

struct PitchMarkersTest : testing::Test
{
    // The marks take their time from this loop and stand still until a test advances it. As a
    // member of the base it is built before the icons of PitchShowTest and outlives them.
    FrameLoop frames;
};

TEST_F(PitchMarkersTest, ASecondWhistleBeginsAnew)
{
    WhistleIcon whistle;
    whistle.Flash(WhistleType::Single, {1, 2});
    frames.Advance(0.5);
    EXPECT_GT(whistle.Look().Opacity, 0);
    whistle.Flash(WhistleType::Double, {30, 2});
    EXPECT_DOUBLE_EQ(whistle.Look().Scale, 0.6);
    EXPECT_DOUBLE_EQ(whistle.Look().Opacity, 0);
    frames.Advance(0.2);
    EXPECT_DOUBLE_EQ(whistle.Look().Scale, 1.2);
    EXPECT_DOUBLE_EQ(whistle.Look().Opacity, 1);
    EXPECT_EQ(whistle.Look().Place, QPointF(30, 2));
    frames.Advance(0.4);
    // This is 1.1 seconds after the first whistle but 0.6 after the second. Nothing left over from
    // the first may hide the icon early.
    EXPECT_TRUE(whistle.Look().IsShown);
    frames.Advance(0.05);
    EXPECT_FALSE(whistle.Look().IsShown);
}

TEST_F(PitchMarkersTest, ACardGoesWithItsMan)
{
    CardIcon card;
    card.Flash(CardColor::Red, {10, 0});
    frames.Advance(0.3);
    card.Follow({12, 1});
    EXPECT_EQ(card.Look().Place, QPointF(12, 1) + CardIcon::OffsetAbovePlayer);
    // Together 1.2 seconds since the flash; following the man does not keep the card alive beyond
    // that.
    frames.Advance(0.9);
    EXPECT_FALSE(card.Look().IsShown);
}

TEST_F(PitchMarkersTest, TheOffsideLineGrowsAndStaysUntilItIsHidden)
{
    OffsideLineIcon line;
    // The line stands at x 20 and is 68 long around y 0, so its ends are at -34 and 34. The sign
    // of the last argument picks the end for the flag, and zero counts as the upper one.
    line.Show(20, 0, 68, -0.1);
    EXPECT_EQ(line.Flag().Place, QPointF(20, -34)) << "on the offender's side";
    frames.Advance(5);
    EXPECT_DOUBLE_EQ(line.Line().Scale, 1);
    EXPECT_DOUBLE_EQ(line.Line().Opacity, 0.9);
    line.Show(25, 0, 68, 0);
    EXPECT_EQ(line.Flag().Place, QPointF(25, 34));
    frames.Advance(0.1);
    line.Hide(); // while it still grows
    // Hiding stops the growth where it is, so the scale must not change during the time the line
    // still takes to go, which is between 0.2 and 0.3 seconds.
    const double grown = line.Line().Scale;
    frames.Advance(0.2);
    EXPECT_DOUBLE_EQ(line.Line().Scale, grown);
    EXPECT_TRUE(line.Line().IsShown);
    frames.Advance(0.1);
    EXPECT_FALSE(line.Line().IsShown);
    EXPECT_FALSE(line.Flag().IsShown);
}

struct PitchShowTest : PitchMarkersTest
{
    PitchShowTest()
    {
        frame.Teams[0] = {red, white, true};
        frame.Teams[1] = {blue, white, false};
    }
    // Draws 60 times a second and keeps the sprites of the last draw. Exactly 1.0 / 60 gives a
    // single draw. The FrameLoop is not advanced here, so the three icons do not age however long
    // this runs.
    void Run(double seconds)
    {
        for (; seconds > 0; seconds -= 1.0 / 60)
            drawn = show.Draw(frame, {whistle, card, line}, 1.0 / 60, pictures, plane);
    }
    /// Where a picture is seen, in metres.
    std::vector<QPointF> PlacesOf(const PitchSprite& sprite) const
    {
        std::vector<QPointF> places;
        // A picture is known by its area in the atlas. One that was not drawn leaves the list
        // empty, and at(0) in the tests then throws instead of reading past the end.
        for (const SpriteScene::Sprite& one : drawn)
            if (one.from == sprite.from)
                places.push_back(plane.PlaceAt(one.to.center()));
        return places;
    }

    const PitchPlane plane;
    // The same colours as the frame's teams. Discs are looked up by team and by shirt number less
    // one.
    const PitchSprites pictures =
        PitchSprites::Draw(DressTeams({ClubColours{red, white, true}, ClubColours{blue, white, false}}), 0, 7);
    WhistleIcon whistle;
    CardIcon card;
    OffsideLineIcon line;
    PitchFrame frame;
    PitchShow show;
    std::vector<SpriteScene::Sprite> drawn;
};

TEST_F(PitchShowTest, ScorersWhoMeetAtOnePointAreSeenApart)
{
    for (int i = 0; i < 10; ++i)
        frame.Discs.push_back({i, FieldSide::Left, i + 1, {30, 20}, false});
    frame.Discs.push_back({0, FieldSide::Right, 4, {0, 20}, false});
    frame.Goal = PitchFrame::Celebration{FieldSide::Left, {53, 1}, {30, 20}, false};
    Run(0.5);
    std::vector<QPointF> men;
    for (int i = 0; i < 10; ++i)
        men.push_back(PlacesOf(pictures.Discs[0][std::size_t(i)]).at(0));
    for (std::size_t i = 0; i < men.size(); ++i)
        for (std::size_t other = 0; other < i; ++other)
            EXPECT_GT(Distance(men[i], men[other]), 3) << i << " and " << other;
    EXPECT_LT(Distance(PlacesOf(pictures.Discs[1][3]).at(0), {0, 20}), 0.01) << "nobody else moves";
    EXPECT_EQ(PlacesOf(pictures.Night).size(), 1u);

    frame.Goal.reset();
    // Places follow the Id at four metres apart, so number 10 with Id 9 goes to x -36, where
    // nobody is near enough to push him aside.
    for (PitchFrame::Disc& disc : frame.Discs)
        disc.Place = {-4.0 * disc.Id, 0};
    Run(3);
    EXPECT_LT(Distance(PlacesOf(pictures.Discs[0][9]).at(0), frame.Discs[9].Place), 0.01);
    EXPECT_TRUE(PlacesOf(pictures.Night).empty()) << "the light is back";
}

TEST_F(PitchShowTest, MenWhoRunThroughEachOtherAreSeenToStepAside)
{
    // Each runs a third of a metre per draw, so they meet at x 0 after 30 draws and have changed
    // places after 60.
    frame.Discs = {{0, FieldSide::Left, 9, {-10, 0}, true}, {0, FieldSide::Right, 4, {10, 0}, false}};
    QPointF before(10, 0);
    for (int i = 0; i < 60; ++i)
    {
        frame.Discs[0].Place += QPointF(1.0 / 3, 0);
        frame.Discs[1].Place -= QPointF(1.0 / 3, 0);
        Run(1.0 / 60);
        const QPointF carrier = PlacesOf(pictures.Discs[0][8]).at(0), other = PlacesOf(pictures.Discs[1][3]).at(0);
        EXPECT_LT(Distance(carrier, frame.Discs[0].Place), 0.01) << "the ball lies at his feet";
        // Their true distance shrinks to zero on the way, so this holds only if the man without
        // the ball is drawn beside his real place.
        EXPECT_GT(Distance(carrier, other), 2.4);
        // His own run accounts for 0.33 metres of a draw; the rest is what the step aside may add.
        EXPECT_LT(Distance(before, other), 1.6) << "nobody jumps";
        before = other;
    }
    // They are 20 metres apart again, so the step aside must have been taken back.
    EXPECT_LT(Distance(before, frame.Discs[1].Place), 0.5);
}

TEST_F(PitchShowTest, TheTrailIsMeasuredInMetresAndNeverCrossesAJump)
{
    const auto countDots = [this] {
        std::size_t count = 0;
        for (const PitchSprite& dot : pictures.Trail)
            count += PlacesOf(dot).size();
        return count;
    };
    frame.TheBall = PitchFrame::Ball{{-40, 0}, 1, false};
    Run(0.2);
    EXPECT_EQ(countDots(), 0u) << "a ball at rest has none";
    // Ten draws cover 40 metres. One dot per draw would give ten, so passing 35 needs dots laid
    // along the way by distance.
    for (int i = 0; i < 10; ++i)
    {
        frame.TheBall->Place += QPointF(4, 0);
        Run(1.0 / 60);
    }
    EXPECT_GT(countDots(), 35u) << "four metres a frame leave no gaps";
    frame.TheBall->Place = {40, 20};
    // The raised count says that the ball was put down elsewhere and did not roll there. The old
    // dots go as well, and none are laid over the 45 metres between.
    ++frame.TheBall->Placements;
    Run(1.0 / 60);
    EXPECT_EQ(countDots(), 0u);
}

TEST_F(PitchShowTest, NobodyIsSeenWhileTheMatchIsSkipped)
{
    frame.Discs.push_back({1, FieldSide::Left, 9, {}, false});
    frame.TheBall = PitchFrame::Ball{};
    whistle.Flash(WhistleType::Long, {});
    Run(0.1);
    EXPECT_FALSE(drawn.empty());
    // Nothing else in the frame changes, so the empty list comes from this flag.
    frame.IsBlurred = true;
    Run(0.1);
    EXPECT_TRUE(drawn.empty());
}
