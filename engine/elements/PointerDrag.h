#pragma once

#include <QGuiApplication>
#include <QPointF>
#include <QStyleHints>

#include <memory>
#include <vector>

/// A finger on its way over the window, in the window's own units. Everyone who hears of it holds the same one.
struct PointerDrag
{
    QPointF PressPosition;
    QPointF Position;
    bool IsPressing = true;  // until it leaves the screen
    bool IsDragging = false; // no longer a tap
    bool IsTaken = false;    // something else took the finger away: this is no drop
    QPointF Way() const { return Position - PressPosition; }

    static constexpr double FALLBACK_PIXEL_DRAG_THRESHOLD = 10;
    /// How far a finger may slip and still be tapping.
    static double Threshold()
    {
        return qGuiApp ? QGuiApplication::styleHints()->startDragDistance() : FALLBACK_PIXEL_DRAG_THRESHOLD;
    }
};
using PointerDragPointer = std::shared_ptr<PointerDrag>;

/// How fast a finger was when it let go.
class FingerTrail
{
public:
    void Clear() { moments.clear(); }
    /// Where it is in this frame.
    void Add(QPointF position);
    /// In units a second, over the last tenth of a second.
    QPointF Speed() const;

private:
    struct Moment
    {
        double time;
        QPointF position;
    };
    std::vector<Moment> moments;
};
