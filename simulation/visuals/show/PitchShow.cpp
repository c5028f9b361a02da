/*
 * Turns each frame of the match into a list of sprites, from the back to the front. What lasts
 * longer than a frame is kept here: the party after a goal, the ball's roll and trail, the fading
 * lights, and how far each man has stepped aside. `Draw` moves party, ball and lights on first,
 * since the places and pictures are reckoned from them, and does so even while the match is
 * blurred and nothing is drawn. All fades go by the seconds passed, not by the number of frames.
 */
#include "simulation/visuals/show/PitchShow.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {
using Measures = PitchMeasures;

// Points turned by this angle from one to the next spread evenly and do not line up in rays.
constexpr double goldenAngle = 137.507764 * std::numbers::pi / 180;

// The party is also kept this long after its end, so that the last slips can finish falling.
constexpr double paperLife = 2.4; // seconds
/// Markers pop up to that scale; their pictures have the size that they then
/// have.
constexpr double popped = 1.2;

double Distance(QPointF a, QPointF b)
{
    return std::hypot(b.x() - a.x(), b.y() - a.y());
}
QPointF Toward(double angle, double length)
{
    return {std::cos(angle) * length, std::sin(angle) * length};
}
double Part(double value)
{
    return std::clamp(value, 0.0, 1.0);
}
double Smooth(double value)
{
    const double t = Part(value);
    return t * t * (3 - 2 * t);
}
/// Goes on towards a goal, all the way within that many seconds.
void Approach(double& value, double goal, double step)
{
    // It stops at the goal and does not swing past it. With a fade of 0.2 s and a frame of 0.05 s
    // the step is 0.25: four frames from 0 to 1.
    value = value < goal ? std::min(goal, value + step) : std::max(goal, value - step);
}

/// As far from a point as it should be, but never under the edge of the page:
/// there it moves to the side.
QPointF Near(QPointF point, QPointF offset)
{
    constexpr double edge = Measures::Width / 2 + 1.6;
    const double length = std::hypot(offset.x(), offset.y());
    // What the edge leaves of the way up or down; the rest goes sideways, towards the middle of
    // the pitch, so that the distance stays. With an offset of 5.6 and only 3 left, it moves aside
    // by the root of 31.36 - 9, about 4.7.
    const double y = std::clamp(point.y() + offset.y(), -edge, edge) - point.y();
    const double aside = std::sqrt(std::max(0.0, length * length - y * y));
    return point + QPointF(point.x() > 0 ? -aside : aside, y);
}
/// How much one sees of somebody who comes out of the tunnel, or waits in it.
double OutOfTunnel(QPointF place)
{
    constexpr double dark = -39.5, mouth = -35.5;
    // Beside the tunnel everybody is fully seen. Within its width it goes by depth: 0 at -39.5, a
    // half at -37.5, 1 from -35.5 on.
    return std::abs(place.x()) > Measures::TunnelWidth / 2 ? 1 : Part((place.y() - dark) / (mouth - dark));
}
} // namespace

void BallTrail::Follow(QPointF ball, double seconds)
{
    for (Dot& dot : dots)
        dot.age += seconds;
    // After `Clear` the first place is only noted, so no trail leads to it from the old one.
    const double way = isEmpty ? 0 : Distance(last, ball);
    if (way > 0)
    {
        for (Dot& dot : dots)
            dot.behind += way;
        // Dots lie at even steps of the whole way, however far it rolls in a frame.
        for (double at = Step - sinceDot; at <= way; at += Step)
            dots.push_front({last + (ball - last) * (at / way), way - at, seconds * (1 - at / way)});
        // Carries the rest of the way into the next frame. Were `Step` 1, `sinceDot` 0.4 and the
        // way 2, dots would fall at 0.6 and 1.6, lie 1.4 and 0.4 behind the ball, and leave 0.4
        // again.
        sinceDot = std::fmod(sinceDot + way, Step);
    }
    // New dots go in at the front, so the farthest one is at the back and the search can stop at
    // the first that is near enough.
    while (!dots.empty() && dots.back().behind > Length)
        dots.pop_back();
    last = ball;
    isEmpty = false;
}

void BallTrail::Clear()
{
    dots.clear();
    sinceDot = 0;
    isEmpty = true;
}

// Gathers the sprites in the order in which they shall cover each other. It only refers to
// pictures and plane, so both must outlive it.
class PitchShow::Canvas
{
public:
    Canvas(const PitchSprites& sprites, const PitchPlane& plane) : pictures(sprites), plane(plane) {}

    void Add(const PitchSprite& sprite, QPointF place, double opacity = 1, double scale = 1)
    {
        AddStretched(sprite, place, sprite.size * scale, opacity);
    }
    void AddStretched(const PitchSprite& sprite, QPointF place, QSizeF size, double opacity = 1)
    {
        // Less than about one step in 255 would not be seen.
        if (opacity > 0.004)
            sprites.push_back({sprite.from, plane.Around(place, size), float(opacity)});
    }

    const PitchSprites& pictures;
    const PitchPlane& plane;
    std::vector<SpriteScene::Sprite> sprites;
};

void PitchShow::FollowParty(const PitchFrame& frame, double seconds)
{
    // A goal that goes on does not start its party anew. The next one does, once the last party
    // has ended, even if its paper is still falling.
    if (frame.Goal && (!party || (party->end && !frame.Goal->IsOver)))
        party = Party{*frame.Goal};
    if (!party)
        return;
    party->age += seconds;
    // A copy, because the paper needs the meeting point when the frame no longer has a goal.
    if (frame.Goal)
        party->goal = *frame.Goal;
    const auto isThere = [this](const PitchFrame::Disc& disc) {
        return disc.Side == party->goal.Scorers && Distance(disc.Place, party->goal.Meeting) < 4;
    };
    // Noted once, when the first of the scorers is within 4 m of the meeting point.
    if (!party->arrival && std::ranges::any_of(frame.Discs, isThere))
        party->arrival = party->age;
    if (!party->end && (!frame.Goal || frame.Goal->IsOver))
        party->end = party->age;
    // The end was set just above if the goal is gone, so the time since then can be asked for.
    if (!frame.Goal && party->SinceEnd() > paperLife)
        party.reset();
}

void PitchShow::FollowBall(const PitchFrame& frame, double seconds)
{
    constexpr double fade = 0.05; // out at one place, and in at the other
    const bool isSeen = frame.TheBall && !frame.TheBall->IsHidden;
    // Another count of placements means that the ball was put somewhere and did not roll there.
    // The old picture then fades out where it was.
    if (frame.TheBall && (!hasBall || frame.TheBall->Placements != placements))
    {
        formerBall = ball;
        formerBallStrength = hasBall ? ballStrength : 0;
        ballStrength = 0;
        placements = frame.TheBall->Placements;
        trail.Clear();
        // Set to the new place at once, so that the jump counts neither as rolling nor as a change
        // of direction.
        ball = frame.TheBall->Place;
    }
    hasBall = frame.TheBall.has_value();
    Approach(formerBallStrength, 0, seconds / fade);
    // The new ball waits until the old one is gone, so that there are never two: 0.05 s out, then
    // 0.05 s in.
    if (formerBallStrength <= 0)
        Approach(ballStrength, isSeen ? 1 : 0, seconds / fade);
    if (!hasBall)
        return;
    const QPointF way = frame.TheBall->Place - ball;
    const double length = std::hypot(way.x(), way.y());
    // Under a centimetre the direction would be mere chance, so the last one stays.
    if (length > 0.01)
    {
        direction = std::atan2(way.y(), way.x()) * 180 / std::numbers::pi;
        // It would turn faster than the eye can follow: half as fast still looks
        // like rolling.
        rolled += length / Measures::BallRadius * 90 / std::numbers::pi;
    }
    ball = frame.TheBall->Place;
    trail.Follow(ball, seconds);
}

void PitchShow::SpreadScorers(const PitchFrame& frame, std::vector<QPointF>& places) const
{
    int scorer = 0;
    for (std::size_t i = 0; i < places.size(); ++i)
    {
        // Only scorers are counted, so their places in the spiral have no gaps.
        if (frame.Discs[i].Side != party->goal.Scorers)
            continue;
        // They all run to one point, where eleven men would look like one.
        const double near = Smooth(party->age / 0.4) * Smooth(1.15 - Distance(places[i], party->goal.Meeting) / 11);
        // The first stands 1.2 m from the point, the eleventh 7.8 m. The spiral opens during the
        // first 0.4 s and as each man comes near: not at all beyond 12.65 m, fully within 1.65 m.
        places[i] += Toward(scorer * goldenAngle, 2.45 * std::sqrt(scorer + 0.25) * near);
        ++scorer;
    }
}

std::vector<QPointF> PitchShow::Places(const PitchFrame& frame, double seconds)
{
    constexpr double room = 3.6;      // from man to man: a little less than a disc
    constexpr double farthest = 3;    // that anybody steps aside
    constexpr double comeBack = 0.12; // seconds
    constexpr double swerve = 0.45;   // Two who run into each other pass on the same side.

    std::vector<QPointF> places;
    for (const PitchFrame::Disc& disc : frame.Discs)
        places.push_back(disc.Place);
    // Before the stepping aside, so that this works on the spread places.
    if (party)
        SpreadScorers(frame, places);

    // The match lets men run through each other. Here they step aside, all but
    // the one with the ball: it lies at his feet.
    std::vector<QPointF> seen;
    for (std::size_t i = 0; i < places.size(); ++i)
    {
        const PitchFrame::Disc& disc = frame.Discs[i];
        // Starts from last frame's step, of which about 37% is left after 0.12 s. Without this
        // memory men would jump whenever two of them part.
        seen.push_back(places[i] + asides[{disc.Side, disc.Id}] * std::exp(-seconds / comeBack));
    }
    // Parting two may push one of them into a third, so it is done three times over.
    for (int round = 0; round < 3; ++round)
        for (std::size_t i = 0; i < seen.size(); ++i)
            for (std::size_t other = 0; other < i; ++other)
            {
                const QPointF between = seen[i] - seen[other];
                const double distance = std::hypot(between.x(), between.y());
                // Men still hidden in the tunnel neither push nor are pushed.
                if (distance >= room || OutOfTunnel(places[i]) <= 0 || OutOfTunnel(places[other]) <= 0)
                    continue;
                // Two on the same spot have no direction between them; the index gives one that
                // stays the same as long as the order does.
                const double angle = distance > 0.01 ? std::atan2(between.y(), between.x()) : double(i);
                // Each takes half of what is missing: at a distance of 2.6 that is 0.5 m.
                const QPointF push = Toward(angle + swerve, (room - distance) / 2);
                const bool isFirm = frame.Discs[i].HasBall, isOtherFirm = frame.Discs[other].HasBall;
                // Next to the man with the ball the other one goes the whole way.
                seen[i] += push * (isFirm ? 0 : isOtherFirm ? 2 : 1);
                seen[other] -= push * (isOtherFirm ? 0 : isFirm ? 2 : 1);
            }
    // Filled anew each frame, which forgets men who are gone.
    asides.clear();
    for (std::size_t i = 0; i < places.size(); ++i)
    {
        QPointF aside = seen[i] - places[i];
        // Shortened before it is stored, so the next frame starts from what was really shown.
        if (const double length = std::hypot(aside.x(), aside.y()); length > farthest)
            aside *= farthest / length;
        asides[{frame.Discs[i].Side, frame.Discs[i].Id}] = aside;
        places[i] += aside;
    }
    return places;
}

void PitchShow::DrawLights(Canvas& canvas) const
{
    const PitchSprites& pictures = canvas.pictures;
    canvas.AddStretched(pictures.Spotlight, {0, -Measures::Width / 2}, {34, 18}, tunnelLight);
    canvas.AddStretched(pictures.GoldenLight, {0, -Measures::Width / 2 - 6}, {26, 18}, 0.9 * tunnelLight);
    if (party)
    {
        const double left = 1 - Smooth(party->SinceEnd() / 0.4);
        canvas.AddStretched(pictures.Night, {}, {200, 200}, 0.45 * Smooth(party->age / 0.25) * left);
        // Rises for 0.15 s and is gone after 1.35 s; `Smooth` holds it at 0 from then on.
        const double flare = party->age < 0.15 ? party->age / 0.15 : 1 - (party->age - 0.15) / 1.2;
        // The scale makes it 36 m wide, whatever size the picture has.
        canvas.Add(pictures.GoldenLight, party->goal.Net, Smooth(flare), 36 / pictures.GoldenLight.size.width());
        // It waits for them, and shines when they are there.
        const double warmth =
            party->arrival ? 0.4 + 0.6 * Part((party->age - *party->arrival) / 0.4) : 0.4 * Part(party->age);
        canvas.Add(pictures.GoldenLight, party->goal.Meeting, 0.9 * warmth * left);
    }
    canvas.Add(pictures.Spotlight, spotlight, spotlightStrength);
}

void PitchShow::DrawPaper(Canvas& canvas) const
{
    if (!party || !party->arrival)
        return;
    // Both colours of the club, and gold.
    const std::size_t club = 2 + 2 * std::size_t(party->goal.Scorers);
    // Scorers of value 0 take pictures 2 and 3, those of value 1 take 4 and 5.
    const std::array colours{std::size_t(0), club, club + 1};
    for (int i = 0; i < 90; ++i)
    {
        // Each slip is thrown again and again while they celebrate.
        const double first = *party->arrival + 0.5 * std::fmod(i * 0.618034, 1.0);
        // No slip is remembered: all follows from the party's age. With a first throw at 2.0 and
        // an age of 7.0, the round is 2, thrown at 6.8 and now 0.2 s in the air.
        const double round = std::floor((party->age - first) / paperLife);
        const double thrown = first + round * paperLife;
        // Not thrown yet, or only after the end. Slips already in the air then still finish their
        // fall.
        if (round < 0 || (party->end && thrown > *party->end))
            continue;
        const double time = party->age - thrown;
        const double far = 4 + 12 * std::fmod(i * 0.7548777, 1.0);
        // Flung out fast and slowed by the air. Adding `round` turns the direction by a radian, so
        // a slip does not repeat its last flight.
        const QPointF place = party->goal.Meeting + Toward(i * goldenAngle + round, far * (1 - std::exp(-2.6 * time))) +
                              QPointF(0.5 * std::sin(time * 5 + i), -0.9 * time);
        // Seen from the side a turning slip looks narrow: between a quarter of its breadth and all
        // of it.
        const double turned = 0.25 + 0.75 * std::abs(std::cos(time * (5 + i % 4) + i));
        const QSizeF size = i % 2 == 0 ? QSizeF(0.55 * turned, 0.95) : QSizeF(0.95, 0.55 * turned);
        // It shrinks away in its last half second.
        canvas.AddStretched(canvas.pictures.Paper[colours[std::size_t(i) % colours.size()]], place,
                            size * Part((paperLife - time) / 0.5));
    }
}

void PitchShow::DrawBallsLight(Canvas& canvas) const
{
    canvas.Add(canvas.pictures.BallShadow, ball + ball * 0.012, ballStrength);
    canvas.Add(canvas.pictures.BallLight, ball, ballStrength);
    // From the oldest to the newest, so the brighter dots lie on top.
    for (auto dot = trail.Dots().rbegin(); dot != trail.Dots().rend(); ++dot)
    {
        // Weakens with distance and with age: age begins to tell after 0.135 s and ends the dot by
        // 0.585 s, so the trail also dies behind a resting ball.
        const double left = (1 - dot->behind / BallTrail::Length) * Part(1.3 - dot->age / 0.45);
        const int strength = int(left * double(canvas.pictures.Trail.size()));
        // Nearer than 0.6 m the dot would lie under the ball. The scale goes from 1 at the ball to
        // 0.39 at the far end.
        if (strength > 0 && dot->behind > 0.6)
            canvas.Add(canvas.pictures.Trail[std::size_t(strength - 1)], dot->place, 1,
                       (0.9 + 1.4 * (1 - dot->behind / BallTrail::Length)) / 2.3);
    }
}

void PitchShow::DrawBall(Canvas& canvas) const
{
    // Half a round of directions is enough: the other half rolls backwards.
    const double step = 180.0 / PitchSprites::BallDirections;
    // With 8 directions a step is 22.5 degrees. 90 degrees gives course and index 4. -90 gives
    // course -4, which the double remainder also brings to 4, but one half round away, so that the
    // same pictures run backwards.
    const int course = int(std::lround(direction / step));
    const int index =
        (course % PitchSprites::BallDirections + PitchSprites::BallDirections) % PitchSprites::BallDirections;
    const bool isReversed = (course - index) / PitchSprites::BallDirections % 2 != 0;
    const double turns = (isReversed ? -rolled : rolled) / PitchSprites::BallTurn;
    // Rounding down keeps this from going negative when the ball rolls backwards.
    const int turn = int(turns - std::floor(turns / PitchSprites::BallTurns) * PitchSprites::BallTurns);
    const PitchSprite& picture = canvas.pictures.Balls[std::size_t(index)][std::size_t(turn % PitchSprites::BallTurns)];
    canvas.Add(picture, formerBall, formerBallStrength);
    canvas.Add(picture, ball, ballStrength);
}

std::vector<SpriteScene::Sprite> PitchShow::Draw(const PitchFrame& frame, const PitchMarkers& markers, double seconds,
                                                 const PitchSprites& sprites, const PitchPlane& plane)
{
    // The place is kept when the frame has no spotlight, so the light fades out where it last
    // stood.
    Approach(spotlightStrength, frame.Spotlight ? 1 : 0, seconds / 0.2);
    if (frame.Spotlight)
        spotlight = *frame.Spotlight;
    const auto isAtTunnel = [](const PitchFrame::Disc& disc) {
        return std::abs(disc.Place.x()) < Measures::TunnelWidth / 2 && disc.Place.y() < -Measures::Width / 2 &&
               OutOfTunnel(disc.Place) > 0;
    };
    Approach(tunnelLight, std::ranges::any_of(frame.Discs, isAtTunnel) ? 1 : 0, seconds / 0.5);
    FollowParty(frame, seconds);
    FollowBall(frame, seconds);
    // Only after the steps above, so that ball, party and lights are up to date when the blur
    // ends.
    if (frame.IsBlurred)
        return {};
    Canvas canvas(sprites, plane);
    // Needs this frame's party, and must run once a frame, since it also moves the stored steps
    // aside on.
    const std::vector<QPointF> places = Places(frame, seconds);
    DrawLights(canvas);

    if (const MarkerLook& line = markers.OffsideLine.Line(); line.IsShown)
        canvas.AddStretched(sprites.OffsideLine, line.Place,
                            {sprites.OffsideLine.size.width(), Measures::Width * line.Scale}, line.Opacity);
    // Shadows fall away from the middle, where most of the light is.
    for (const QPointF& place : places)
        canvas.Add(sprites.Shadow, place + place * 0.012, OutOfTunnel(place));
    if (hasBall)
        DrawBallsLight(canvas);
    DrawPaper(canvas);

    // Whoever stands lower stands in front.
    std::vector<std::size_t> order(places.size());
    for (std::size_t i = 0; i < order.size(); ++i)
        order[i] = i;
    // Stable, so that men at the same height do not change places from frame to frame.
    std::ranges::stable_sort(order, std::greater(), [&places](std::size_t i) { return places[i].y(); });
    for (const std::size_t i : order)
    {
        const PitchFrame::Disc& disc = frame.Discs[i];
        // Keeps the index within the pictures: 0 is shown as 1, and too high a number as the
        // highest there is.
        const int number = std::clamp(disc.Number, 1, PitchSprites::Numbers);
        canvas.Add(sprites.Discs[std::size_t(disc.Side)][std::size_t(number - 1)], places[i], OutOfTunnel(places[i]));
    }
    if (hasBall)
        DrawBall(canvas);

    // The place is the flag's foot while sprites are laid by their middle, so it goes up by half
    // its present height.
    if (const MarkerLook& flag = markers.OffsideLine.Flag(); flag.IsShown)
        canvas.Add(sprites.Flag, flag.Place + QPointF(0, sprites.Flag.size.height() / 2 * flag.Scale), flag.Opacity,
                   flag.Scale);
    if (const MarkerLook& whistle = markers.Whistle.Look(); whistle.IsShown)
        canvas.Add(sprites.Whistle, Near(whistle.Place, {0, -5.6}), whistle.Opacity, whistle.Scale / popped);
    // The card's place already has the offset in it. It is taken off to get back to the man, and
    // `Near` puts it on again within the page.
    if (const MarkerLook& card = markers.Card.Look(); card.IsShown)
        canvas.Add(sprites.Cards[std::size_t(markers.Card.Color())],
                   Near(card.Place - CardIcon::OffsetAbovePlayer, CardIcon::OffsetAbovePlayer), card.Opacity,
                   card.Scale / popped);
    // A member of a local is not moved by itself on return; without this the whole list would be
    // copied.
    return std::move(canvas.sprites);
}
