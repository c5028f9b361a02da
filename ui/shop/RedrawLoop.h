#pragma once

#include "engine/log/IRestLogger.h"
#include "engine/tasks/Busy.h"
#include "foundation/screens/PresenterBase.h"

/// Keeps a drawn list in step with what it shows. One run draws at a time; changes that come meanwhile, however many,
/// cost one more. While its screen is closed they wait for the next opening.
class RedrawLoop
{
public:
    using Draw = std::function<Task<>(CancellationToken)>;
    /// `name` begins its lines in the log.
    RedrawLoop(QString name, const PresenterBase& screen, IRestLogger& logger, Draw draw)
        : name(std::move(name)), screen(screen), logger(logger), draw(std::move(draw))
    {
    }
    ~RedrawLoop() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// Whether the list has been drawn once.
    bool IsRendered() const { return isRendered; }
    /// Throws what goes wrong; the list then still waits for its first drawing.
    Task<> RenderFirstAsync(CancellationToken token);
    void HandleChanged();
    void HandleOpened();

private:
    void RequestRender();
    Task<> RunAsync();

    QString name;
    const PresenterBase& screen;
    IRestLogger& logger;
    Draw draw;
    bool isRendered = false;
    bool isDirty = false;
    bool isRequested = false;
    Busy drawingFirst;
    Busy running;
    CancellationSource life;
};
