/*
 * Waits until the element has its picture and until that is drawn at the size it takes on the
 * screen, then returns the drawing with its key. Both waits share one deadline, so loading for 0.7
 * seconds leaves 0.3 for the drawing. An element that is empty or in no window gives an empty
 * result.
 */
#include "ui/packs/walkout/stage/AwaitedPicture.h"

#include "engine/elements/PictureDrawing.h"
#include "engine/frames/FrameLoop.h"

Task<AwaitedPicture::Drawn> AwaitedPicture::UntilDrawnAsync(CancellationToken token)
{
    constexpr double patienceSeconds = 1;
    FrameLoop& frames = FrameLoop::Current();
    const double end = frames.RealTime() + patienceSeconds;
    while (!IsActive() && frames.RealTime() < end) // It is still being loaded.
        co_await frames.NextFrame(token);
    if (IsEmpty() || !window())
        co_return Drawn();
    const QSize place = (size() * PixelsPerUnit()).toSize();
    const QString key = DrawingKey(place);
    const auto drawing = PictureDrawing::Begin(key, true, [this, place] { return Drawing(place); });
    const bool framesWait = PictureDrawing::Patience() == PictureDrawing::NoHurry;
    const QImage* picture = nullptr;
    // The drawing is asked before the clock, so one that is ready counts even after the deadline.
    while (!(picture = drawing->Picture(framesWait, [] {})) && frames.RealTime() < end)
        co_await frames.NextFrame(token);
    co_return picture ? Drawn{key, *picture} : Drawn();
}
