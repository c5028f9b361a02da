/*
 * Chooses fill, ring and digit colours for both teams. DressTeams puts each club in its own
 * colours first and compares the fills with each other and with the grass; if need be,
 * ChangeColours finds the opponent another kit. Every kit goes through Wear, which keeps digits
 * and ring visible.
 */
#include "simulation/visuals/show/Kits.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr QColor white(0xf4, 0xf7, 0xfb), night(0x0a, 0x12, 0x20);
constexpr QColor grassInShade(0x0e, 0x5c, 0x3e), litGrass(0x1d, 0x7a, 0x55);
constexpr double leastBetweenTeams = 0.24;
constexpr double leastToGrass = 0.22; // of a changed kit
constexpr double camouflaged = 0.1;   // As near as that to the grass, a club has to change.
constexpr double leastContrast = 4;

/// How different two colours look, from 0 to 1.
double Difference(const QColor& a, const QColor& b)
{
    const double red = (a.redF() + b.redF()) / 2;
    const double dr = a.redF() - b.redF(), dg = a.greenF() - b.greenF(), db = a.blueF() - b.blueF();
    // The weights add up to 9, so black against white gives exactly 1.
    return std::sqrt(((2 + red) * dr * dr + 4 * dg * dg + (3 - red) * db * db) / 9);
}

double ToGrass(const QColor& colour)
{
    return std::min(Difference(colour, grassInShade), Difference(colour, litGrass));
}

double Brightness(const QColor& colour)
{
    const auto linear = [](double part) {
        return part <= 0.04045 ? part / 12.92 : std::pow((part + 0.055) / 1.055, 2.4);
    };
    return 0.2126 * linear(colour.redF()) + 0.7152 * linear(colour.greenF()) + 0.0722 * linear(colour.blueF());
}

/// As for texts: from 1, the same, to 21.
double Contrast(const QColor& a, const QColor& b)
{
    // The 0.05 keeps the division sound for pure black: 1.05 / 0.05 is the 21 for white on black.
    const double first = Brightness(a) + 0.05, second = Brightness(b) + 0.05;
    return std::max(first, second) / std::min(first, second);
}

Kit Wear(const QColor& fill, const QColor& outline)
{
    Kit kit{fill, outline, outline};
    // Digits take the outline colour only if it is readable on the fill, else white or night,
    // whichever stands out more.
    if (Contrast(fill, outline) < leastContrast)
        kit.Digits = Contrast(fill, white) >= Contrast(fill, night) ? white : night;
    // A dark ring would be lost in the grass.
    if (Brightness(outline) < 0.2)
        kit.Ring = white;
    return kit;
}

Kit ChangeColours(const ClubColours& club, const QColor& opponent)
{
    const auto fits = [&opponent](const QColor& fill) {
        return Difference(fill, opponent) >= leastBetweenTeams && ToGrass(fill) >= leastToGrass;
    };
    if (fits(club.Outline))
        return Wear(club.Outline, club.Fill);
    // Night is the last resort and is taken without a test.
    return fits(white) ? Wear(white, night) : Wear(night, white);
}
}

std::array<Kit, 2> DressTeams(const std::array<ClubColours, 2>& clubs)
{
    // If neither club is marked as the player's, the first counts as his.
    const std::size_t own = clubs[1].IsPlayersTeam ? 1 : 0, other = 1 - own;
    std::array<Kit, 2> kits{Wear(clubs[0].Fill, clubs[0].Outline), Wear(clubs[1].Fill, clubs[1].Outline)};
    // Keeping a kit asks less than choosing one: a fill 0.15 from the grass may stay, but
    // ChangeColours wouldn't pick it.
    if (Difference(clubs[own].Fill, clubs[other].Fill) < leastBetweenTeams || ToGrass(clubs[other].Fill) < camouflaged)
        kits[other] = ChangeColours(clubs[other], clubs[own].Fill);
    return kits;
}
