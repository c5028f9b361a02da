/*
 * Moves the whistle, card and offside markers by tweens that write straight into each icon's look,
 * which the drawing reads. The tweens hold references to that look, so a running sequence is
 * stopped before a new one starts, and again when the icon dies. Whistle and card run to their end
 * and hide themselves, while the offside line stays until it is told to fade.
 */
#include "simulation/visuals/show/PitchMarkers.h"

#include <utility>

namespace {
constexpr double startScale = 0.6;
constexpr double popScale = 1.2;

/// Pops up, stays, and fades away.
struct Flash
{
    double fadeIn;
    double hold;
    double fadeOut;
};
constexpr Flash whistleFlash{0.12, 0.25, 0.25};
constexpr Flash cardFlash{0.12, 0.8, 0.25};

// The start is read from the look, so a fade can set in from a half-shown marker.
Tween Fade(MarkerLook& look, double to, double seconds)
{
    return Tween::To<double>([&look] { return look.Opacity; }, [&look](double value) { look.Opacity = value; }, to,
                             seconds);
}

Sequence Play(const Flash& flash, MarkerLook& look, QPointF place, std::function<void()> end)
{
    look = {.Place = place, .Scale = startScale, .Opacity = 0, .IsShown = true};
    Sequence sequence;
    sequence
        .Append(Tween::Float(startScale, popScale, flash.fadeIn, [&look](double value) { look.Scale = value; })
                    .SetEase(Ease::OutBack()))
        .Join(Fade(look, 1, flash.fadeIn))
        .AppendInterval(flash.hold)
        .Append(Fade(look, 0, flash.fadeOut))
        .OnComplete(std::move(end));
    return sequence;
}

void Stop(Sequence& sequence)
{
    // The member is already empty when the old sequence is killed.
    std::exchange(sequence, Sequence::None()).Kill();
}
}

void WhistleIcon::Flash(WhistleType, QPointF place)
{
    KillSequence();
    sequence = Play(whistleFlash, look, place, [this] { Hide(); });
}

void WhistleIcon::KillSequence()
{
    Stop(sequence);
}

void WhistleIcon::Hide()
{
    // Back to the defaults, but the place is kept.
    look = {.Place = look.Place};
}

void CardIcon::Flash(CardColor value, QPointF playerPosition)
{
    KillSequence();
    color = value;
    sequence = Play(cardFlash, look, playerPosition + OffsetAbovePlayer, [this] { Hide(); });
}

void CardIcon::Follow(QPointF playerPosition)
{
    // The sequence moves only scale and opacity, so the place can be set while it runs.
    look.Place = playerPosition + OffsetAbovePlayer;
}

void CardIcon::KillSequence()
{
    Stop(sequence);
}

void CardIcon::Hide()
{
    look.IsShown = false;
}

void OffsideLineIcon::Show(double worldX, double fieldCenterY, double fieldHeight, double offenceY)
{
    constexpr double fadeIn = 0.18, lineAlpha = 0.9, growFrom = 0.001, flagPopScale = 1;
    // With a centre of 0 and a height of 68, an `offenceY` of 12 puts the flag at 34, and -3 puts
    // it at -34.
    KillSequence();
    // The flag stands on the touchline nearer to whoever ran too early.
    const double touchline = fieldCenterY + (offenceY >= fieldCenterY ? 1 : -1) * fieldHeight / 2;
    line = {.Place = {worldX, fieldCenterY}, .Scale = growFrom, .IsShown = true};
    flag = {.Place = {worldX, touchline}, .Scale = startScale, .IsShown = true};
    sequence = Sequence();
    // All four start at 0 and run side by side.
    sequence.Insert(0, Tween::Float(growFrom, 1, fadeIn, [this](double value) { line.Scale = value; }))
        .Insert(0, Fade(line, lineAlpha, fadeIn))
        .Insert(0, Tween::Float(startScale, flagPopScale, fadeIn, [this](double value) { flag.Scale = value; })
                       .SetEase(Ease::OutBack()))
        .Insert(0, Fade(flag, 1, fadeIn));
}

void OffsideLineIcon::Hide()
{
    KillSequence();
    // With nothing shown there is nothing to fade.
    if (!line.IsShown)
        return;
    sequence = Sequence();
    sequence.Append(Fade(line, 0, FadeOutDuration)).Join(Fade(flag, 0, FadeOutDuration)).OnComplete([this] {
        HideImmediate();
    });
}

void OffsideLineIcon::HideImmediate()
{
    line.Opacity = flag.Opacity = 0;
    line.IsShown = flag.IsShown = false;
}

void OffsideLineIcon::KillSequence()
{
    Stop(sequence);
}
