#pragma once

#include <QColor>

#include <array>

/// What a team wears on the pitch.
struct Kit
{
    QColor Fill;
    QColor Ring; // around the player's own team
    QColor Digits;

    bool operator==(const Kit&) const = default;
};

/// The colours of a club as they come from the server.
struct ClubColours
{
    QColor Fill;
    QColor Outline;
    bool IsPlayersTeam = false;

    bool operator==(const ClubColours&) const = default;
};

/// Dresses both teams so that they can be told apart from each other and from the grass. When they would wear nearly
/// the same, the opponent changes; the player's own team never does.
std::array<Kit, 2> DressTeams(const std::array<ClubColours, 2>& clubs);
