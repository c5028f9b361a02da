/*
 * Fades a blurred, darkened picture of the screen in and out behind a popup, and does a simpler
 * blur for single pictures on a page. A backdrop is prepared first, then played in, played out and
 * released. Two counters, one for captures and one for fades, tell work that resumes after a wait
 * whether something newer has replaced it. When a fade-in is complete the dim is painted into the
 * picture and the pages behind are hidden; any new fade or a release undoes that first.
 */
#include "foundation/blur/BlurredBackdrop.h"

#include "engine/elements/PicturePainter.h"
#include "engine/frames/FrameLoop.h"

#include <QSvgRenderer>

#include <algorithm>
#include <utility>

namespace {
/// Several popups can cover the same pages. These stay as they are, and go on, but need not be drawn.
void Cover(QQuickItem& pages, int more)
{
    // The count lives on the pages item itself, so all backdrops share it. With two popups open it
    // is 2; closing one leaves 1 and the pages hidden, and only at 0 are they drawn again. An item
    // never covered reads as 0.
    const int covers = pages.property("covers").toInt() + more;
    pages.setProperty("covers", covers);
    pages.setOpacity(covers > 0 ? 0 : 1);
}

/// A drawing has no pixels of its own. To be blurred it needs but a few.
QImage Drawn(const QString& file)
{
    QImage picture(450, 975, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    PicturePainter painter(picture);
    QSvgRenderer(file).render(&painter);
    return picture;
}
}

BlurredBackdrop::BlurredBackdrop(QQuickItem* parent) : VisualElement(parent), sequence(Sequence::None())
{
    SetActive(false);
}

BlurredBackdrop::~BlurredBackdrop()
{
    sequence.Kill();
    // Gives back its share of the count, or the pages would stay invisible after the popup is
    // gone.
    if (covered)
        Cover(*covered, -1);
}

Task<> BlurredBackdrop::PrepareAsync(CancellationToken token, bool blur)
{
    sequence.Kill();
    if (!blur || !blurCapture)
    {
        ApplyFallback();
        co_return;
    }
    // The backdrop can be deleted during the capture. The check below must test self before it
    // reads generation, which is a member.
    const QPointer<BlurredBackdrop> self = this;
    const int number = ++generation;
    const QImage taken = co_await blurCapture->CaptureAsync(this, token);
    if (!self || number != generation)
        co_return;
    if (token.IsCancelled())
        co_return;
    if (taken.isNull())
    {
        ApplyFallback();
        co_return;
    }
    usesFallback = false;
    shot = taken;
    picture->SetSoftImage(shot);
    // Becomes active while still fully clear; it is the fade of PlayIn that makes it visible.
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

Task<> BlurredBackdrop::PlayInAsync()
{
    const int number = ++plays;
    // The frame that first draws a popup can be longer than the whole fade, which begins after it.
    for (int frames = 0; frames < 2; ++frames)
        co_await FrameLoop::Current().NextFrame(CancellationToken::Of(this));
    // PlayOut and Release both raise the counter, so a popup closed within these two frames does
    // not fade in afterwards.
    if (number == plays)
        Animate(blurLod, 1);
}

void BlurredBackdrop::PlayOut()
{
    ++plays;
    Animate(0, 0);
}

void BlurredBackdrop::Animate(double lod, double dim)
{
    sequence.Kill();
    // Comes before the check for prepared, so hidden pages return in any case and are already
    // there while the picture fades.
    Stir();
    if (!prepared)
        return;
    const auto part = [this](double from, double to, auto set) {
        return Tween::Float(from, to, fadeDuration, [set](double value) { set(value); });
    };
    sequence = Sequence();
    // Both fades start from the present values, so a reversal half way goes back without a jump.
    // Without a picture the blur stays at 0 and only the dim moves.
    sequence.Append(part(currentLod, usesFallback ? 0 : lod, [this](double value) { Set(value, currentDim); }))
        .Join(part(currentDim, dim, [this](double value) { Set(currentLod, value); }));
    // Decided when the fade begins: a fade-out aims at 0 and never settles, nor does the flat dim,
    // which has no picture to darken.
    sequence.SetLink(this).OnComplete([this, isThere = !usesFallback && lod >= blurLod && dim >= 1] {
        if (isThere)
            Settle();
    });
}

void BlurredBackdrop::Settle()
{
    // QImage shares its pixels until one copy is written to, so painting here leaves shot as it
    // was. Stir needs it to go back to the undarkened picture.
    QImage dark = shot;
    PicturePainter(dark).fillRect(dark.rect(), dimColor);
    picture->SetSoftImage(dark);
    settled = true;
    Q_EMIT changed();
    covered = PagesBehind();
    if (covered)
        Cover(*covered, 1);
}

void BlurredBackdrop::Stir()
{
    if (!std::exchange(settled, false))
        return;
    if (QQuickItem* pages = std::exchange(covered, nullptr))
        Cover(*pages, -1);
    picture->SetSoftImage(shot);
    Q_EMIT changed();
}

QQuickItem* BlurredBackdrop::PagesBehind() const
{
    // The canvas fills the window, and its lowest layer is that of the pages.
    const QQuickItem* layer = this;
    // Climbs until exactly two ancestors are left. In the chain content item, canvas, layer,
    // popup, backdrop it stops at the layer, whose parent is the canvas.
    while (layer->parentItem() && layer->parentItem()->parentItem() && layer->parentItem()->parentItem()->parentItem())
        layer = layer->parentItem();
    QQuickItem* lowest = window() ? layer->parentItem()->childItems().constFirst() : nullptr;
    // If the backdrop sits in the lowest layer itself, hiding that layer would hide the popup too,
    // so nothing is covered.
    return lowest == layer ? nullptr : lowest;
}

void BlurredBackdrop::Set(double lod, double dim)
{
    currentLod = lod;
    currentDim = dim;
    Q_EMIT changed();
}

void BlurredBackdrop::Release()
{
    // Raising both counters makes a capture or a fade-in that is still waiting give up when it
    // resumes.
    ++generation;
    ++plays;
    sequence.Kill();
    // Has to run before shot is emptied, because it puts shot back into the picture.
    Stir();
    shot = {};
    usesFallback = prepared = false;
    Set(0, 0);
    SetActive(false);
    picture->SetImage({});
}

void BackgroundBlur::SetLod(double level)
{
    // A running tween would overwrite the level on its next step.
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
    const QImage known = source->Image();
    // Tells whether the soft copy still fits. A loaded image has its cache key; a drawing has no
    // image, so the hash of its source stands in.
    const qint64 key = known.isNull() ? qint64(qHash(source->Source())) : known.cacheKey();
    if (level > 0 && softened != key)
    {
        softened = key;
        const QImage sharp = known.isNull() ? Drawn(source->Source()) : known;
        const std::vector<BlurStepSize> steps = BlurChainPlan().Build(sharp.width(), sharp.height(), 4);
        soft->SetSoftImage(ScreenBlurCapture::Downsample(sharp, steps, false));
    }
    // The blur itself has one strength, and the level only sets how much of it shows: level 1.5
    // with maxLod 3 gives half opacity.
    soft->setOpacity(maxLod > 0 ? std::clamp(level / maxLod, 0.0, 1.0) : 0);
}
