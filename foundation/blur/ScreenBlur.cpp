/*
 * Takes a small, soft picture of the window for use behind popups. CaptureAsync waits for the end
 * of the frame, plans a chain of halvings from the window's pixel size, lets the scene graph draw
 * the first one and does the rest as smooth image copies, which is what blurs. A null image is the
 * answer to every expected failure, and to being switched off or cancelled, and the caller then
 * shows a flat dim.
 */
#include "foundation/blur/ScreenBlur.h"

#include "engine/frames/FrameLoop.h"
#include "engine/tasks/Combine.h"
#include "engine/tasks/CompletionSource.h"

#include <QQuickItemGrabResult>
#include <QQuickWindow>

#include <algorithm>

std::vector<BlurStepSize> BlurChainPlan::Build(int width, int height, int steps) const
{
    std::vector<BlurStepSize> plan;
    if (width <= 0 || height <= 0)
        return plan;
    for (; steps > 0; --steps)
    {
        // Whole-number halving with a lower bound for each side: 1080x2400 becomes 540x1200, then
        // 270x600, as long as MIN_DIMENSION is smaller than these.
        const BlurStepSize next{std::max(width / 2, MIN_DIMENSION), std::max(height / 2, MIN_DIMENSION)};
        // Once both sides rest at the bound, further steps would change nothing, so the plan may
        // be shorter than asked for.
        if (next == BlurStepSize{width, height})
            break;
        plan.push_back(next);
        width = next.Width;
        height = next.Height;
    }
    return plan;
}

QImage ScreenBlurCapture::Downsample(QImage source, const std::vector<BlurStepSize>& steps, bool flip)
{
    if (flip)
        source = source.mirrored();
    // Works for an empty list too and then returns the source as it is, flipped or not.
    for (const BlurStepSize& step : steps)
        source = source.scaled(step.Width, step.Height, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    return source;
}

namespace {
/// Beside the game a wide window shows only the night.
QImage OnCanvas(const QImage& picture, const QQuickWindow& window, const QQuickItem* item)
{
    // Ends at the ancestor directly below the window's content item, which is the canvas. If the
    // host is gone, the picture stays whole.
    while (item && item->parentItem() && item->parentItem() != window.contentItem())
        item = item->parentItem();
    if (!item || picture.isNull())
        return picture;
    const QRectF canvas = item->mapRectToScene({{}, item->size()});
    // The picture is smaller than the window, so scene positions are scaled first. In a window
    // 1600 wide with a picture 800 wide the scale is 0.5, and a canvas at x 500 with width 600 is
    // cut out at 250 with width 300.
    const double scale = double(picture.width()) / window.width();
    const QRect part = QRectF(canvas.x() * scale, 0, canvas.width() * scale, picture.height()).toRect();
    return part.width() < picture.width() && part.width() > 0 ? picture.copy(part) : picture;
}
}

Task<QImage> ScreenBlurCapture::CaptureAsync(QQuickItem* host, CancellationToken token)
{
    if (!settings.Enabled)
    {
        logger.Debug(QStringLiteral("[UIBlur] Blur disabled; using flat dim."));
        co_return QImage();
    }
    // The host can be deleted during the waits below; the pointer then turns null.
    const QPointer<QQuickItem> item = host;
    try
    {
        co_await FrameLoop::Current().EndOfFrame(token);
        // Covers a wait that ends normally although the token was cancelled, so both cases reach
        // the same handler.
        token.ThrowIfCancelled();
    }
    catch (const Cancelled&)
    {
        logger.Debug(QStringLiteral("[UIBlur] Capture cancelled before end of frame."));
        co_return QImage();
    }
    QQuickWindow* window = item ? item->window() : nullptr;
    // In device pixels: 400x800 at a ratio of 2 is 800x1600. Without a window the size is invalid,
    // the plan comes out empty and the method ends below.
    const QSize size = window ? window->size() * window->effectiveDevicePixelRatio() : QSize();
    const std::vector<BlurStepSize> steps = chainPlan.Build(size.width(), size.height(), settings.DownsampleSteps);
    if (steps.empty())
    {
        logger.Warn(QStringLiteral("[UIBlur] No downsample steps for screen %1x%2; using flat dim.")
                        .arg(size.width())
                        .arg(size.height()));
        co_return QImage();
    }
    const QString failure =
        QStringLiteral("[UIBlur] Screen capture failed at %1x%2; using flat dim.").arg(size.width()).arg(size.height());
    // The device draws the first halving; the rest are small copies.
    const auto shot = window->contentItem()->grabToImage(QSize(steps[0].Width, steps[0].Height));
    if (!shot)
    {
        logger.Error(failure);
        co_return QImage();
    }
    CompletionSource<> ready;
    QObject::connect(shot.data(), &QQuickItemGrabResult::ready, shot.data(), [&ready] { ready.TryComplete(); });
    const Subscription cancelled = token.Register([&ready] { ready.TryCancel(); });
    // The window's next drawing brings the picture, and without one nobody sees the popup either. A window that never
    // draws again must still not hold it up for ever. Many short waits, because one long frame alone would end a long
    // one.
    constexpr int mostWaits = 30;
    constexpr double wait = 0.1;
    bool inTime = false;
    // Thirty waits of 0.1 seconds make about 3 seconds at most, and the loop ends as soon as the
    // picture is there.
    for (int waits = 0; waits < mostWaits && !inTime; ++waits)
        inTime = co_await EndsWithin(ready.Task(), wait);
    const QImage picture = OnCanvas(shot->image(), *window, item);
    // The connected lambda refers to the local ready. After a timeout the signal could still come,
    // so the link is cut before ready goes away.
    QObject::disconnect(shot.data(), nullptr, nullptr, nullptr);
    // Checked before the failure below, so a capture that was called off is not logged as an
    // error.
    if (token.IsCancelled())
        co_return QImage();
    if (!inTime || picture.isNull())
    {
        logger.Error(failure);
        co_return QImage();
    }
    // The first step is left out, as the grab already drew at that size. With a one-step plan no
    // scaling is left to do.
    co_return Downsample(picture, {steps.begin() + 1, steps.end()}, settings.FlipCapturedY);
}

void UIBlurInstaller::InstallBindings(Container& container)
{
    container.Single<ScreenBlurSettings>();
    container.Single<BlurChainPlan>();
    // Also bound under its interface, the type that BlurredBackdrop::SetCapture takes.
    container.Single<ScreenBlurCapture, ScreenBlurSettings, BlurChainPlan, IRestLogger>().As<IScreenBlurCapture>();
}
