#pragma once

#include <QColor>

enum class CrestShape
{
    Shield,
    Heater,
    Swiss,
    Round,
    Hexagon,
    Diamond,
    Pennant,
    Cartouche,
};
/// Of the players' shirts, and of the field of the crest.
enum class ShirtPattern
{
    Plain,
    Stripes,
    Pinstripes,
    Hoops,
    Halves,
    Quarters,
    Sash,
    Chevron,
    Band,
    Cross,
};

/// What a club looks like. Its crest, its players and its matches take their colours from here.
struct ClubLook
{
    CrestShape crest;
    ShirtPattern pattern;
    QRgb first;
    QRgb second;
    QRgb trim;
    const char* emblem; // an icon's name
    int founded;        // written on the crest; 0 for none
};
struct LeagueLook
{
    QRgb light;
    QRgb dark;
    QRgb trim;
    const char* emblem;
};
