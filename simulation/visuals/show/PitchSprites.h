#pragma once

#include "simulation/visuals/show/Kits.h"

#include <QImage>
#include <QRectF>

#include <array>

/// A small picture: its part of the texture, and how large it is on the pitch, in metres.
struct PitchSprite
{
    QRectF from;
    QSizeF size;
};

/// Everything that moves on the pitch, drawn into one picture, which becomes one texture.
struct PitchSprites
{
    static constexpr int Numbers = 11;
    static constexpr int BallDirections = 12; // A round of the clock; it rolls the same way forth and back.
    static constexpr int BallTurns = 6;       // until its pattern comes round again
    static constexpr double BallTurn = 72.0 / BallTurns;

    /// `kits`: by the half that a team defends, as the frame has them. `pixelsPerMetre`: of the screen.
    static PitchSprites Draw(const std::array<Kit, 2>& kits, int playersTeam, double pixelsPerMetre);

    QImage Picture;
    std::array<std::array<PitchSprite, Numbers>, 2> Discs;
    std::array<std::array<PitchSprite, BallTurns>, BallDirections> Balls;
    std::array<PitchSprite, 12> Trail; // from faint to bright
    std::array<PitchSprite, 6> Paper;
    std::array<PitchSprite, 2> Cards;
    PitchSprite Shadow;
    PitchSprite BallShadow;
    PitchSprite BallLight;
    PitchSprite Spotlight;
    PitchSprite GoldenLight;
    PitchSprite Night; // dims what lies below
    PitchSprite OffsideLine;
    PitchSprite Flag; // its foot is the middle of the lower edge
    PitchSprite Whistle;
};
