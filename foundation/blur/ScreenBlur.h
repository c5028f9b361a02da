#pragma once

#include "engine/container/Container.h"
#include "engine/log/IRestLogger.h"
#include "engine/tasks/Task.h"

#include <QImage>
#include <QPointer>
#include <QQuickItem>

#include <vector>

struct ScreenBlurSettings
{
    bool Enabled = true;
    int DownsampleSteps = 3;
    /// For a capture that comes upside down.
    bool FlipCapturedY = false;
};

struct BlurStepSize
{
    int Width;
    int Height;
    friend bool operator==(const BlurStepSize&, const BlurStepSize&) = default;
};

/// Each pass halves both sides, down to 8.
class BlurChainPlan
{
public:
    static constexpr int MIN_DIMENSION = 8;
    std::vector<BlurStepSize> Build(int sourceWidth, int sourceHeight, int steps) const;
};

class IScreenBlurCapture
{
public:
    virtual ~IScreenBlurCapture() = default;
    /// A small, soft picture of the window that the host stands in, as it is at the end of the frame. A null picture
    /// when that fails or is switched off. Never throws.
    virtual Task<QImage> CaptureAsync(QQuickItem* host, CancellationToken token) = 0;
};

class ScreenBlurCapture : public IScreenBlurCapture
{
public:
    ScreenBlurCapture(const ScreenBlurSettings& settings, const BlurChainPlan& chainPlan, IRestLogger& logger)
        : settings(settings), chainPlan(chainPlan), logger(logger)
    {
    }
    Task<QImage> CaptureAsync(QQuickItem* host, CancellationToken token) override;
    /// Only the first pass may flip.
    static QImage Downsample(QImage source, const std::vector<BlurStepSize>& steps, bool flip);

private:
    ScreenBlurSettings settings;
    BlurChainPlan chainPlan;
    IRestLogger& logger;
};

struct UIBlurInstaller
{
    static void InstallBindings(Container& container);
};
