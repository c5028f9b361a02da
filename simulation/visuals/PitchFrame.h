#pragma once

#include "simulation/data/MatchState.h"

#include <QColor>
#include <QPointF>

#include <array>
#include <optional>
#include <vector>

/// The measures that logic and drawing share. Metres; the centre spot is (0, 0), x runs along the pitch and y upwards.
struct PitchMeasures
{
    static constexpr double Length = 105;
    static constexpr double Width = 68;
    static constexpr double GoalWidth = 7.32;
    static constexpr double DiscRadius = 2;
    static constexpr double BallRadius = 1.3;
    static constexpr double TunnelWidth = 13; // below the middle of the pitch: both teams come out of it
};

/// What both teams and the ball look like after a frame. The drawing needs nothing else, and changes nothing here.
struct PitchFrame
{
    struct Team
    {
        QColor Fill;
        QColor Outline;
        bool IsPlayersTeam = false;
    };
    struct Disc
    {
        int Id = 0; // the same as long as this man is on the pitch
        FieldSide Side = FieldSide::Left;
        int Number = 0;
        QPointF Place;
        bool HasBall = false;
    };
    struct Ball
    {
        QPointF Place;
        /// Grows whenever the ball is put somewhere without rolling there: no trail joins the two places.
        int Placements = 0;
        bool IsHidden = false; // the referee has it, between going out and coming back
    };
    /// From the ball in the net until the teams go back to their places.
    struct Celebration
    {
        FieldSide Scorers = FieldSide::Left;
        QPointF Net;
        /// All scorers run to this one point; the drawing spreads them out there.
        QPointF Meeting;
        bool IsOver = false; // they run back, and the light returns
    };

    std::array<Team, 2> Teams; // by the half that a team defends
    std::vector<Disc> Discs;
    std::optional<Ball> TheBall;
    std::optional<Celebration> Goal;
    std::optional<QPointF> Spotlight; // on the man whom the referee deals with
    bool IsBlurred = false;           // fast-forward: no men and no ball, and a calm pitch
};
