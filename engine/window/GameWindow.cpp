#include "engine/window/GameWindow.h"

#include "engine/elements/PictureDrawing.h"
#include "engine/frames/FrameLoop.h"

#include <QGuiApplication>
#include <QKeyEvent>
#include <QQuickItem>

#include <algorithm>
#include <thread>

GameWindow::GameWindow() : canvas(new QQuickItem(contentItem()))
{
    setTitle(QStringLiteral("تُلوار"));
    setColor(QColor(10, 18, 32));
    canvas->setTransformOrigin(QQuickItem::TopLeft);
    const int depths[] = {0, 10, 20, 40};
    for (int i = 0; i < 4; ++i)
    {
        layers[i] = new QQuickItem(canvas);
        layers[i]->setZ(depths[i]);
    }
    FitCanvas();
    connect(qGuiApp, &QGuiApplication::applicationStateChanged, this,
            [this, wasActive = true](Qt::ApplicationState state) mutable {
                const bool isActive = state == Qt::ApplicationActive || state == Qt::ApplicationInactive;
                if (isActive != std::exchange(wasActive, isActive))
                    Paused.Raise(!isActive);
            });
    connect(this, &QWindow::activeChanged, this, [this] { Focused.Raise(isActive()); });
}

void GameWindow::SetHeaderInFront(bool value)
{
    Layer(WindowLayer::Header)->setZ(value ? 30 : 10);
}

void GameWindow::Run()
{
    PictureDrawing::SetPatience(PictureDrawing::GamePatience);
    clock.start();
    sinceFrame.start();
    // While nothing moves nothing is drawn, but waits and calls must go on.
    connect(&watchdog, &QTimer::timeout, this, [this] {
        if (sinceFrame.elapsed() >= 12)
            Frame();
        // A drawing whose surface was taken away never ends.
        if (isNextDrawingAsked && sinceAsked.elapsed() > 250)
            EndDrawing();
    });
    watchdog.start(16);
    // Drawn on this thread, it is over before anything else can happen, and not every such drawing ends with a swap.
    connect(
        this, &QQuickWindow::beforeRendering, this,
        [this, ours = std::this_thread::get_id()] { isDrawing = std::this_thread::get_id() != ours; },
        Qt::DirectConnection);
    connect(this, &QQuickWindow::frameSwapped, this, &GameWindow::EndDrawing);
}

void GameWindow::EndDrawing()
{
    isDrawing = false;
    if (std::exchange(isNextDrawingAsked, false))
        requestUpdate();
}

bool GameWindow::event(QEvent* event)
{
    // Another drawing would have to wait for the one under way, and with it everything else: replies, taps, pages.
    if (event->type() == QEvent::UpdateRequest && isDrawing)
    {
        if (!std::exchange(isNextDrawingAsked, true))
            sinceAsked.start();
        return true;
    }
    // Drawing begins with laying out: what the frame has shown or hidden by then stands in its place.
    if (event->type() == QEvent::UpdateRequest && clock.isValid())
        Frame();
    return QQuickWindow::event(event);
}

void GameWindow::HurryFrame()
{
    if (std::exchange(isHurrying, true))
        return;
    const auto hurry = [this] {
        if (std::exchange(isHurrying, false))
            Frame();
    };
    QMetaObject::invokeMethod(this, hurry, Qt::QueuedConnection);
}

void GameWindow::Frame()
{
    isHurrying = false;
    sinceFrame.restart();
    const qint64 now = clock.nsecsElapsed();
    const double seconds = double(now - std::exchange(framesUntil, now)) / 1e9;
    try
    {
        FrameLoop::Current().Update(seconds);
    }
    catch (...)
    {
        detail::ReportLostError(std::current_exception()); // One broken frame is no reason to end the game.
    }
}

bool GameWindow::SavePicture(const QString& path)
{
    PictureDrawing::FinishAll();
    const auto patience = PictureDrawing::Patience();
    PictureDrawing::SetPatience(PictureDrawing::NoHurry);
    const QImage picture = grabWindow();
    PictureDrawing::SetPatience(patience);
    EndDrawing(); // It was drawn for us alone: no frame is swapped.
    return picture.save(path);
}

void GameWindow::keyPressEvent(QKeyEvent* event)
{
    // Whoever has the focus comes first: the loading overlay takes every key.
    event->ignore();
    QQuickWindow::keyPressEvent(event);
    if (event->isAccepted() || (event->key() != Qt::Key_Back && event->key() != Qt::Key_Escape))
        return;
    event->accept();
    if (!event->isAutoRepeat())
        BackPressed.Raise();
}

void GameWindow::resizeEvent(QResizeEvent* event)
{
    QQuickWindow::resizeEvent(event);
    FitCanvas();
}

void GameWindow::FitCanvas()
{
    const double scale = std::max(std::min(width() / canvasWidth, height() / leastCanvasHeight), 1 / canvasWidth);
    const double beside = width() - canvasWidth * scale;
    canvas->setScale(scale);
    canvas->setSize(QSizeF(canvasWidth, height() / scale));
    canvas->setX(beside / 2);
    canvas->setClip(beside > 1); // What waits beside the screen would be seen there.
    for (QQuickItem* layer : layers)
        layer->setSize(canvas->size());
}
