#pragma once

#include "simulation/visuals/PitchFrame.h"
#include "simulation/visuals/show/PitchMarkers.h"
#include "simulation/visuals/show/PitchPlane.h"
#include "simulation/visuals/show/PitchSprites.h"
#include "simulation/visuals/show/SpriteScene.h"

#include <deque>
#include <map>
#include <optional>
#include <vector>

/// All that pops up over the pitch.
struct PitchMarkers
{
    const WhistleIcon& Whistle;
    const CardIcon& Card;
    const OffsideLineIcon& OffsideLine;
};

/// The way that the ball has just rolled, in dots that stay where they were
/// left. They are counted in metres, not in frames: a hard shot flies four
/// metres a frame.
class BallTrail
{
public:
    static constexpr double Length = 24;
    static constexpr double Step = 0.5;
    struct Dot
    {
        QPointF place;
        double behind; // the ball, in metres
        double age;    // in seconds
    };

    void Follow(QPointF ball, double seconds);
    void Clear();
    const std::deque<Dot>& Dots() const { return dots; }

private:
    std::deque<Dot> dots; // the newest first
    QPointF last;
    double sinceDot = 0;
    bool isEmpty = true;
};

/// Turns what stands where into pictures, and adds what only the eye needs:
/// shadows, the ball's light and trail, and the celebration of a goal. The
/// match never hears of it.
class PitchShow
{
public:
    /// From back to front.
    std::vector<SpriteScene::Sprite> Draw(const PitchFrame& frame, const PitchMarkers& markers, double seconds,
                                          const PitchSprites& sprites, const PitchPlane& plane);

private:
    struct Party
    {
        PitchFrame::Celebration goal;
        double age = 0;                // since the ball met the net
        std::optional<double> arrival; // the age at which the first man was at the meeting point
        std::optional<double> end;     // and at which they went back
        double SinceEnd() const { return end ? age - *end : 0; }
    };
    class Canvas;

    void FollowParty(const PitchFrame& frame, double seconds);
    void FollowBall(const PitchFrame& frame, double seconds);
    void DrawLights(Canvas& canvas) const;
    void DrawPaper(Canvas& canvas) const;
    void DrawBallsLight(Canvas& canvas) const;
    void DrawBall(Canvas& canvas) const;
    /// Where each man is seen, in the frame's order.
    std::vector<QPointF> Places(const PitchFrame& frame, double seconds);
    void SpreadScorers(const PitchFrame& frame, std::vector<QPointF>& places) const;

    /// How far each man stands from where the match has him.
    std::map<std::pair<FieldSide, int>, QPointF> asides;
    std::optional<Party> party;
    QPointF spotlight;
    double spotlightStrength = 0;
    double tunnelLight = 0;

    BallTrail trail;
    QPointF ball;
    int placements = 0;
    bool hasBall = false;
    double ballStrength = 0; // 0 to 1: it fades out and in where it does not roll
    QPointF formerBall;
    double formerBallStrength = 0;
    double rolled = 0;    // degrees
    double direction = 0; // degrees
};
