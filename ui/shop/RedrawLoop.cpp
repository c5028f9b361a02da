/*
 * Turns changes into redraws with three flags: isRendered says that the first drawing is done,
 * isDirty keeps a change for later, and isRequested asks the running loop for another pass.
 */
#include "ui/shop/RedrawLoop.h"

Task<> RedrawLoop::RenderFirstAsync(CancellationToken token)
{
    isDirty = false;
    {
        const Busy::Hold hold = drawingFirst.Begin();
        co_await draw(token);
    }
    isRendered = true;
    if (screen.IsOpen())
        HandleOpened(); // The first drawing may have begun before the last change.
}

void RedrawLoop::HandleChanged()
{
    // A change that comes before the first drawing has begun is not noted, since that drawing
    // reads the list as it is by then.
    if (isRendered && screen.IsOpen())
        RequestRender();
    else
        isDirty |= isRendered || drawingFirst;
}

void RedrawLoop::HandleOpened()
{
    if (isRendered && std::exchange(isDirty, false))
        RequestRender();
}

void RedrawLoop::RequestRender()
{
    isRequested = true;
    if (!running)
        Forget(RunAsync());
}

Task<> RedrawLoop::RunAsync()
{
    const CancellationToken alive = life.Token();
    const Busy::Hold hold = running.Begin();
    try
    {
        while (std::exchange(isRequested, false))
            co_await draw(alive);
    }
    catch (const Cancelled&)
    {
        alive.ThrowIfCancelled();
        logger.Debug(name + " render canceled");
    }
    catch (...)
    {
        alive.ThrowIfCancelled();
        logger.Error(std::current_exception(), name + " render failed");
    }
}
