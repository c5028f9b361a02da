#include "foundation/blur/BlurredBackdrop.h"

#include <algorithm>

BlurredBackdrop::BlurredBackdrop(QQuickItem* parent) : VisualElement(parent), sequence(Sequence::None())
{
    SetActive(false);
}

BlurredBackdrop::~BlurredBackdrop()
{
    sequence.Kill();
}

Task<> BlurredBackdrop::PrepareAsync(CancellationToken token, bool blur)
{
    sequence.Kill();
    if (!blur || !blurCapture)
    {
        ApplyFallback();
        co_return;
    }
    const QPointer<BlurredBackdrop> self = this;
    const int number = ++generation;
    const QImage shot = co_await blurCapture->CaptureAsync(this, token);
    if (!self || number != generation)
        co_return;
    if (token.IsCancelled())
        co_return;
    if (shot.isNull())
    {
        ApplyFallback();
        co_return;
    }
    usesFallback = false;
    picture->SetImage(shot);
    Set(0, 0);
    SetActive(true);
    prepared = true;
}

void BlurredBackdrop::ApplyFallback()
{
    usesFallback = prepared = true;
    picture->SetImage({});
    Set(0, 0);
    SetActive(true);
}

void BlurredBackdrop::Animate(double lod, double dim)
{
    sequence.Kill();
    if (!prepared)
        return;
    const auto part = [this](double from, double to, auto set) {
        return Tween::Float(from, to, fadeDuration, [set](double value) { set(value); });
    };
    sequence = Sequence();
    sequence.Append(part(currentLod, usesFallback ? 0 : lod, [this](double value) { Set(value, currentDim); }))
        .Join(part(currentDim, dim, [this](double value) { Set(currentLod, value); }));
    sequence.SetLink(this);
}

void BlurredBackdrop::Set(double lod, double dim)
{
    currentLod = lod;
    currentDim = dim;
    Q_EMIT changed();
}

void BlurredBackdrop::Release()
{
    ++generation;
    sequence.Kill();
    usesFallback = prepared = false;
    Set(0, 0);
    SetActive(false);
    picture->SetImage({});
}

void BackgroundBlur::SetLod(double level)
{
    tween.Kill();
    Write(level);
}

Tween BackgroundBlur::CreateTween(double targetLod, double duration)
{
    tween.Kill();
    tween = Tween::Float(currentLod, targetLod, duration, [this](double level) { Write(level); }).SetLink(this);
    return tween;
}

void BackgroundBlur::Write(double level)
{
    currentLod = level;
    const QImage sharp = source->Image();
    if (level > 0 && softened != sharp.cacheKey())
    {
        softened = sharp.cacheKey();
        const std::vector<BlurStepSize> steps = BlurChainPlan().Build(sharp.width(), sharp.height(), 4);
        soft->SetImage(ScreenBlurCapture::Downsample(sharp, steps, false));
    }
    soft->setOpacity(maxLod > 0 ? std::clamp(level / maxLod, 0.0, 1.0) : 0);
}
