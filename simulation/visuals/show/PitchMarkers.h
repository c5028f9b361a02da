#pragma once

#include "engine/motion/Tween.h"

#include <QPointF>

// What pops up over the pitch. Logic shows and hides it; the drawing reads how it looks in this moment. Places are
// metres from the centre spot, scales factors of the picture's own size.

enum class WhistleType
{
    Single = 0,
    Double = 1,
    Long = 2,
};
enum class CardColor
{
    Yellow = 0,
    Red = 1,
};

struct MarkerLook
{
    QPointF Place;
    double Scale = 1;
    double Opacity = 0;
    bool IsShown = false;
};

class WhistleIcon
{
public:
    ~WhistleIcon() { KillSequence(); }
    void Flash(WhistleType type, QPointF place);
    void KillSequence();
    void Hide();
    const MarkerLook& Look() const { return look; }

private:
    MarkerLook look;
    Sequence sequence = Sequence::None();
};

class CardIcon
{
public:
    static constexpr QPointF OffsetAbovePlayer{0, 5.6};

    ~CardIcon() { KillSequence(); }
    void Flash(CardColor color, QPointF playerPosition);
    /// The card outlasts its step: it goes where the booked man goes.
    void Follow(QPointF playerPosition);
    void KillSequence();
    void Hide();
    const MarkerLook& Look() const { return look; }
    CardColor Color() const { return color; }

private:
    MarkerLook look;
    CardColor color = CardColor::Yellow;
    Sequence sequence = Sequence::None();
};

/// A line across the whole pitch, with a flag on one touchline.
class OffsideLineIcon
{
public:
    static constexpr double FadeOutDuration = 0.25;

    ~OffsideLineIcon() { KillSequence(); }
    void Show(double worldX, double fieldCenterY, double fieldHeight, double offenceY);
    void Hide();
    void HideImmediate();
    void KillSequence();
    /// `Place` is the line's middle and `Scale` the part of the pitch's width that it has grown to.
    const MarkerLook& Line() const { return line; }
    /// `Place` is the flag's foot.
    const MarkerLook& Flag() const { return flag; }

private:
    MarkerLook line;
    MarkerLook flag;
    Sequence sequence = Sequence::None();
};
