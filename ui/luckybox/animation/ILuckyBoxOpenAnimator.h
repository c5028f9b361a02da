#pragma once

#include "engine/events/Event.h"

#include <QPointF>

/// Everything that moves on the page of a lucky box. The page never times anything itself: it says what happens, and
/// hears of two moments. Points are in the window's coordinates.
class ILuckyBoxOpenAnimator
{
public:
    virtual ~ILuckyBoxOpenAnimator() = default;

    /// Until the running tap has been seen.
    virtual bool IsTapLocked() const = 0;
    virtual bool IsEntering() const = 0;
    /// A tap has been seen, also when it was cut short.
    Event<> TapUnlocked;
    /// The prize stands still. Once for each opening.
    Event<> RewardSettled;

    /// A fresh chest of that level, with as many empty dots as it takes taps. Whatever moved is dropped.
    virtual void Prepare(int level, int totalTaps) = 0;
    virtual void PlayEntrance() = 0;
    virtual void CompleteEntrance() = 0;
    /// The first tap has the index 0.
    virtual void PlayTap(int tapIndex, int levelBefore, int levelAfter, QPointF tapPoint) = 0;
    /// Jumps to the end of all running taps.
    virtual void CompleteTaps() = 0;
    /// The line that says that the box is ready swells again and again.
    virtual void PulsePrompt() = 0;
    /// Holds its breath until `ReleaseOpening`.
    virtual void PlayOpening(int level, QPointF tapPoint) = 0;
    virtual void ReleaseOpening() = 0;
    /// Brings the closed chest back.
    virtual void CancelOpening(int level) = 0;
    /// The prize as it stands when its show is over.
    virtual void ShowRevealed(int level) = 0;
    virtual void Stop() = 0;
};
