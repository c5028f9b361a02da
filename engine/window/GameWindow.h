#pragma once

#include "engine/events/Event.h"

#include <QElapsedTimer>
#include <QQuickWindow>
#include <QTimer>

#include <atomic>

class QQmlEngine;

/// What lies over what, from the back.
enum class WindowLayer
{
    Pages,
    Header, // currencies; a popup may ask for it in front
    Popups,
    Overlay, // the loading overlay and toasts
};

/// The game's window. Everything stands on a canvas 1800 units wide that is scaled to it, laid out from right to left.
/// In a window wider than any phone the canvas stands in the middle, with the night beside it. It drives the frame loop
/// with measured time, also while nothing is drawn.
class GameWindow : public QQuickWindow
{
    Q_OBJECT
public:
    static constexpr double canvasWidth = 1800;
    static constexpr double leastCanvasHeight = canvasWidth * 14 / 9;

    GameWindow();

    QQuickItem* Canvas() const { return canvas; }
    QQuickItem* Layer(WindowLayer layer) const { return layers[int(layer)]; }
    void SetHeaderInFront(bool value);
    /// Starts driving the frames.
    void Run();
    /// One more frame, as soon as nothing else is to be done.
    void HurryFrame();
    /// What the player sees, as a picture.
    bool SavePicture(const QString& path);

    /// The phone's back key, or Escape. Nobody else gets it.
    Event<> BackPressed;
    /// True when the game goes to the background.
    Event<bool> Paused;
    /// False while something else of the device lies over the game, such as a call or a permission.
    Event<bool> Focused;

protected:
    bool event(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    void Frame();
    void EndDrawing();
    void FitCanvas();

    QQuickItem* canvas;
    QQuickItem* layers[4];
    QElapsedTimer clock;
    QElapsedTimer sinceFrame;
    qint64 framesUntil = 0;
    QTimer watchdog;
    bool isHurrying = false;
    std::atomic<bool> isDrawing = false; // Told by the thread that draws.
    bool isNextDrawingAsked = false;
    QElapsedTimer sinceAsked;
};
