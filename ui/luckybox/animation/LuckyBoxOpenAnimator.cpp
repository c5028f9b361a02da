/*
 * Moves the chest, its stars and the light around it through the entrance and the taps.
 * Overlapping tracks write into shared channels, which `ApplyChest` and `ApplyGlow` put together
 * into what is seen. `Prepare` has to come first: it drops what runs, makes room in `taps` for the
 * indexes of `PlayTap` and starts the ambient loop, which applies chest and glow again on each
 * tick. Sequences are built from `Track` tweens, placed at times from `settings`. Pictures are
 * drawn ahead in the background, and the entrance may wait for the hall.
 */
#include "ui/luckybox/animation/LuckyBoxOpenAnimator.h"

#include "engine/elements/PictureDrawing.h"
#include "engine/elements/PicturePainter.h"
#include "engine/motion/Offset.h"
#include "engine/tasks/Background.h"
#include "ui/luckybox/animation/DrawnSvg.h"

#include <QQuickWindow>

#include <numbers>

namespace {
constexpr double pi = std::numbers::pi;

/// Where an item stands by its middle, whatever its size.
void PutMiddle(QQuickItem* item, QPointF place)
{
    item->setPosition(place - QPointF(item->width(), item->height()) / 2);
}

double Clamp01(double value)
{
    return std::clamp(value, 0.0, 1.0);
}

/// What is white in it becomes a dim light of that colour. On any thread.
QImage LitDrawing(const QString& file, const QColor& light)
{
    QImage picture = DrawnSvg(file, {900, 380});
    PicturePainter painter(picture);
    painter.setCompositionMode(QPainter::CompositionMode_SourceAtop);
    // Black with an alpha of 120 turns white into a grey of 135 out of 255, about 53 percent.
    // `SourceAtop` leaves the alpha of the drawing as it is.
    painter.fillRect(picture.rect(), QColor(0, 0, 0, 120));
    painter.setCompositionMode(QPainter::CompositionMode_Multiply);
    // Multiplying also lays the light over clear pixels. So the shape is copied first, and its
    // alpha cuts those pixels out again at the end.
    const QImage shape = picture.copy();
    painter.fillRect(picture.rect(), light);
    painter.setCompositionMode(QPainter::CompositionMode_DestinationIn);
    painter.drawImage(0, 0, shape);
    return picture;
}
}

LuckyBoxOpenAnimator::~LuckyBoxOpenAnimator()
{
    isOpening = false; // Its end is nobody's failure.
}

void LuckyBoxOpenAnimator::OnCreated()
{
    stretch = std::make_unique<StretchFromFeet>(chestRoot);
    // The middle of the chest's lower edge at rest. `ChestCenter` is counted from here, so sparks
    // and flying stars start from a fixed point and not from wherever the chest shakes at that
    // moment.
    chestBase = chestRoot->position() + QPointF(chestRoot->width() / 2, chestRoot->height());
    whiteout->SetSoftImage(DrawnSvg(whiteout->Source(), {256, 256}));
    chestShine->setProperty("intensity", settings.glintIntensity);
    cardShine->setProperty("intensity", settings.sheenIntensity);
}

Sequence LuckyBoxOpenAnimator::NewSequence()
{
    Sequence sequence;
    sequence.SetUnscaled().SetLink(this);
    return sequence;
}

// The tween runs evenly from 0 to its own duration, so its value is the number of seconds since
// the track began. Easing is left to `apply`, which can thus feed the same time to a curve, a
// spring or a sine.
Tween LuckyBoxOpenAnimator::Track(double duration, Apply apply)
{
    return Tween::Float(0, duration, duration, [apply = std::move(apply)](const double& seconds) { apply(seconds); })
        .SetEase(QEasingCurve::Linear)
        .SetUnscaled()
        .SetLink(this);
}

void LuckyBoxOpenAnimator::ApplyChest()
{
    double squash = entranceSquash + openSquash, shake = entranceShake + openShake, pop = 1;
    for (const TapChannels& tap : taps)
    {
        squash += tap.squash * tap.squashWeight;
        shake += tap.shake;
        // Pops are factors that rest at 1, so they multiply. The other channels are offsets that
        // rest at 0, so they add up, and taps that overlap do not overwrite each other.
        pop *= tap.pop;
    }
    squash *= settings.squashAmount;
    const double swollen = 1 + settings.swellScale * swell;
    // One bob takes 2 seconds, so the 900 seconds of `AMBIENT_LOOP` hold 450 whole ones and the
    // loop starts again without a jump. The bob dies away as `swell` nears 1.
    double bob = (1 - swell) * settings.bobAmplitude * std::sin(pi * ambientTime);
    if (trembling)
    {
        const double strength = settings.trembleBase + swell * settings.trembleGrow;
        shake += strength * std::sin(ambientTime * settings.trembleFrequencyX);
        bob += strength * std::cos(ambientTime * settings.trembleFrequencyY);
    }
    // The shadow follows the entrance's drop alone, not the bob or the shake. At the full
    // `dropHeight` the lift is 1 and the shadow has its full shrink and fade; on landing it is 0.
    const double lift = std::clamp(entranceDrop / settings.dropHeight, 0.0, 1.0);
    ground->setScale(1 - settings.groundShrink * lift);
    ground->setOpacity(chestRoot->opacity() * (1 - settings.groundFade * lift));
    // A squash of 0.1 on a chest without pop or swelling gives the factors 1.1 and 0.9: one
    // direction gains what the other loses. A negative squash, from a spring that swings past its
    // goal, does the reverse.
    stretch->Set({shake, bob - entranceDrop}, pop * (1 + squash) * swollen, pop * (1 - squash) * swollen);
}

void LuckyBoxOpenAnimator::ApplyGlow()
{
    // The brightness goes by `tierTo` at once, while the colour blends over from `tierFrom`.
    // Pulses of several taps add up, and the sum may leave 0 to 1, so it is limited when it
    // becomes an opacity.
    double alpha = settings.glowBase + settings.glowPerTier * tierTo +
                   settings.glowWave * std::sin(settings.glowWaveSpeed * pi * ambientTime) + openingGlow +
                   entranceGlow + openPulse;
    for (const TapChannels& tap : taps)
        alpha += tap.pulse;
    const auto colorOf = [this](int tier) { return settings.tierColors[std::size_t(tier)]; };
    const QColor color = TweenValue<QColor>::Between(colorOf(tierFrom), colorOf(tierTo), Clamp01(tierBlend));
    for (QQuickItem* light : {glow, podiumGlow})
    {
        light->setProperty("color", color);
        light->setOpacity(Clamp01(alpha));
    }
}

// Reads `tierFrom`, `tierTo` and `tierBlend` together, so all three must be set before the call,
// or hall and glow show a mixture that belongs to no change.
void LuckyBoxOpenAnimator::ApplyTier()
{
    background->Show(settings.tierFilters[std::size_t(tierFrom)], settings.tierFilters[std::size_t(tierTo)], tierBlend);
    LightFans();
    ApplyGlow();
}

void LuckyBoxOpenAnimator::ApplyBackgroundIn(double k)
{
    background->setScale(1 + (1 - k) * settings.backgroundZoom);
    // Black lies behind it.
    background->setOpacity(settings.backgroundDim + Clamp01(k) * (1 - settings.backgroundDim));
}

void LuckyBoxOpenAnimator::ApplyHudIn(double k)
{
    hud->setOpacity(k);
    ItemOffset::Put(hud, {0, (1 - k) * settings.hudRise});
}

void LuckyBoxOpenAnimator::ApplyCounterRoll(double t)
{
    // Both counters move by the same line height and so roll like one strip: when 0.25 is done,
    // the new one is still 0.75 of a line below its place and the old one 0.25 above.
    const double done = curves.EaseOut(t / settings.counterRollDuration), line = counter->height();
    ItemOffset::Put(counter, {0, (1 - done) * line});
    counter->setOpacity(done);
    ItemOffset::Put(counterPrevious, {0, -done * line});
    counterPrevious->setOpacity(1 - done);
}

void LuckyBoxOpenAnimator::ApplyRing(int ring, double k)
{
    // Each child of `rippleRings` has to be a `RingLight` and needs an entry of its own in
    // `rippleStrokes`.
    auto* light = qobject_cast<RingLight*>(rippleRings->childItems().at(ring));
    const double stroke = settings.rippleStrokes.at(std::size_t(ring));
    const double radius = settings.rippleRadiusFrom + settings.rippleRadiusGrow * k;
    // The item grows with the ring and leaves room around it, and the edges are shares of its half
    // size, so the stroke keeps its width. A radius of 100 with a stroke of 4 gives a half of 108
    // and edges at 98/108 and 102/108. The size must be set before `PutMiddle`, which reads it.
    const double half = radius + 2 * stroke;
    light->setSize({2 * half, 2 * half});
    PutMiddle(light, {});
    light->SetEdges((radius - stroke / 2) / half, (radius + stroke / 2) / half);
    light->setOpacity((1 - k) * settings.rippleRingAlpha);
}

void LuckyBoxOpenAnimator::ApplyFlash(double k)
{
    flash->setOpacity(k);
    screenFlash->setOpacity(settings.screenFlashStrength * k);
}

void LuckyBoxOpenAnimator::ApplyFly(QPointF from, QPointF to, double k)
{
    // Y grows downwards, so the sine is taken away to lift the star: by nothing at either end, by
    // the whole `flyArc` at k = 0.5.
    const QPointF place = from + (to - from) * Clamp01(k) - QPointF(0, std::sin(pi * k) * settings.flyArc);
    PutMiddle(flyStar, place);
    flyStar->setScale(settings.flyScaleFrom + Clamp01(k) * (settings.flyScaleTo - settings.flyScaleFrom));
    if (k > 0 && k < 0.95) // It loses some of its glitter.
        sparks->Burst(stage->mapToScene(place), 1, 620, 0.55, settings.goldColor);
}

// `k` is the even share of time: the size eases out while the opacity falls steadily. From 0.25,
// with half of the eased way done, the scale is 0.25 + 0.75 * 0.5 = 0.625.
void LuckyBoxOpenAnimator::ApplyWave(QQuickItem* ring, double from, double k)
{
    ring->setScale(from + (1 - from) * curves.EaseOut(k));
    ring->setOpacity(1 - k);
}

void LuckyBoxOpenAnimator::ShowStar(int index, bool shown)
{
    QQuickItem* star = Star(index);
    star->setVisible(shown);
    // An entrance or a landing that was cut off may have left the star at another size.
    star->setScale(1);
    star->childItems().constFirst()->setOpacity(settings.starGlowAlpha);
}

void LuckyBoxOpenAnimator::PutStar(int index, QPointF place) const
{
    PutMiddle(Star(index), place);
}

QPointF LuckyBoxOpenAnimator::GapOf(int tier) const
{
    const double side = chestRoot->width();
    // A fraction of 0.5 gives no offset, and 0.3 gives a fifth of the chest's width upwards.
    return {0, -side * (0.5 - settings.gapFractions[std::size_t(tier)])};
}

QString LuckyBoxOpenAnimator::ChestFile(int level) const
{
    // Tiers count from 0 and the files from 1, so tier 0 is chest-1.svg.
    return QStringLiteral(":/luckybox/chest-%1.svg").arg(settings.TierOf(level) + 1);
}

QImage LuckyBoxOpenAnimator::ChestPicture(const QString& file)
{
    // A missing file gets an empty entry here, which counts as not drawn yet. If `DrawAheadAsync`
    // has not come to it, it is drawn now, on the calling thread.
    QImage& picture = chestPictures[file];
    if (picture.isNull())
        picture = DrawnSvg(file, ChestPixels());
    return picture;
}

QSize LuckyBoxOpenAnimator::ChestPixels() const
{
    // The length of one stage unit in the window, times the screen's pixel ratio: at a scale of
    // 1.5 and a ratio of 2, a chest of 200 by 200 units takes 600 by 600 pixels. At least one
    // pixel is kept, since an empty picture would be null and count as not drawn.
    const QPointF unit = stage->mapToScene({1, 0}) - stage->mapToScene({0, 0});
    const double pixels = std::hypot(unit.x(), unit.y()) * (window() ? window()->effectiveDevicePixelRatio() : 1);
    return (chestRoot->size() * pixels).toSize().expandedTo({1, 1});
}

void LuckyBoxOpenAnimator::SetChestSprite(int level)
{
    const QImage picture = ChestPicture(ChestFile(level));
    // It is drawn once for its place and stretched from then on: it changes its size in every frame.
    chestImage->SetSoftImage(picture);
    // The light takes its outline from the same picture, so both must change together.
    chestShine->SetShape(picture);
}

void LuckyBoxOpenAnimator::LightFans()
{
    // `ApplyTier` comes here on every step of a tier's fade, so a picture that is already shown is
    // not set again. While the tier's own is not drawn, the present one stays.
    const QImage& picture = fanPictures[std::size_t(tierTo)];
    if (!picture.isNull() && picture.cacheKey() != fans->Image().cacheKey())
        fans->SetSoftImage(picture);
}

Task<> LuckyBoxOpenAnimator::DrawAheadAsync()
{
    std::vector<TierFilter> filters(settings.tierFilters.begin(), settings.tierFilters.end());
    // The present tier comes first, as a paused entrance waits for its hall. With `tierTo` at 2
    // the order is 2, 3 and on to the last, then 0 and 1.
    std::rotate(filters.begin(), filters.begin() + tierTo, filters.end());
    co_await background->DrawAsync(filters);
    for (int level = 1; level <= LuckyBoxSettings::tiers; ++level)
    {
        const QString file = ChestFile(level);
        const QSize pixels = ChestPixels();
        if (!chestPictures[file].isNull())
            continue;
        const QImage picture = co_await RunInBackground([file, pixels] { return DrawnSvg(file, pixels); });
        // `ChestPicture` may have drawn the same file during the wait; its picture is kept then.
        if (chestPictures[file].isNull())
            chestPictures[file] = picture;
    }
    const QString crowd = fans->Source();
    for (int i = 0; i < LuckyBoxSettings::tiers; ++i)
    {
        const int tier = (tierTo + i) % LuckyBoxSettings::tiers;
        const QColor light = settings.tierColors[std::size_t(tier)];
        fanPictures[std::size_t(tier)] = co_await RunInBackground([crowd, light] { return LitDrawing(crowd, light); });
        LightFans();
    }
    isDrawn = true;
}

void LuckyBoxOpenAnimator::StartAmbient()
{
    ambient = Track(AMBIENT_LOOP, [this](double t) { OnAmbient(t); }).SetLoops(0);
}

void LuckyBoxOpenAnimator::OnAmbient(double t)
{
    ambientTime = t;
    // Counted in glint durations since the glint last began. Below 1 the band runs from -0.2 to
    // 1.2 of the way, a little beyond both sides; after that it is off until the period is over.
    const double since = std::fmod(settings.glintPhase + t, settings.glintPeriod) / settings.glintDuration;
    // An entrance that `PlayEntrance` has paused is woken from here, so it depends on the ambient
    // loop being alive.
    if (entrance.IsPaused() && IsHallDrawn())
        entrance.Resume();
    chestShine->SetProgress(since < 1 ? chestShine->Across(-0.2 + 1.4 * since) : SweepLight::Off);
    raysBack->setRotation(settings.raysSpin * t);
    raysFront->setRotation(settings.raysSpin * t);
    if (holding) // The light in the chest breathes.
        leak->setScale(1 + 0.07 * std::sin(pi * t));
    ApplyGlow();
    ApplyChest();
}

void LuckyBoxOpenAnimator::Prepare(int level, int totalTaps)
{
    KillAll();
    // Running tap tracks write to `taps` by index without a check, so `KillAll` has to come before
    // the list changes its size.
    taps.assign(std::size_t(totalTaps), {});
    for (int i = 0; i < totalTaps; ++i)
        view->DotFill(i)->setScale(0);
    tierFrom = tierTo = settings.TierOf(level);
    tierBlend = 1;
    ApplyTier();
    const int count = starsShown = StarCount(level);
    for (int i = 0; i < starSlots->childItems().size(); ++i)
    {
        ShowStar(i, i < count);
        if (i < count)
            PutStar(i, settings.StarPosition(count, i));
    }
    for (QQuickItem* line : {counter, counterPrevious})
        ItemOffset::Put(line, {});
    counter->setOpacity(1);
    counterPrevious->setOpacity(0);
    ResetEntrance();
    ResetOpeningVisuals(level);
    StartAmbient();
    // The pictures are drawn ahead once in the animator's life, however often it is prepared. It
    // has to follow the setting of `tierTo`, which decides what is drawn first.
    if (!std::exchange(isDrawing, true))
        Forget(DrawAheadAsync());
}

// Leaves everything as it stands after a finished entrance, so the page is whole even when
// `PlayEntrance` does not follow.
void LuckyBoxOpenAnimator::ResetEntrance()
{
    isEntering = skippingEntrance = false;
    entranceDrop = entranceSquash = entranceShake = entranceGlow = 0;
    chestRoot->setOpacity(1);
    lipWave->setOpacity(0);
    ApplyBackgroundIn(1);
    ApplyHudIn(1);
}

void LuckyBoxOpenAnimator::PlayEntrance()
{
    entrance.Kill();
    isEntering = true;
    skippingEntrance = false;
    // The first state is set by hand, because the sequence may be paused before its first step and
    // the finished page would be seen meanwhile.
    ApplyBackgroundIn(0);
    entranceDrop = settings.dropHeight;
    chestRoot->setOpacity(0);
    ApplyChest();
    ApplyHudIn(0);
    for (QQuickItem* star : starSlots->childItems())
        star->setScale(0);

    const double landAt = settings.landAt;
    entrance = NewSequence();
    entrance.Insert(0, Track(settings.backgroundDuration,
                             [this](double t) { ApplyBackgroundIn(curves.EaseOut(t / settings.backgroundDuration)); }));
    entrance.Insert(0, Track(landAt, [this, landAt](double t) {
                        // The track starts at 0 and not at `dropAt`, so the share is negative at
                        // first and is held at 0: the chest waits at the top. With a drop from 0.2
                        // to 0.6, the share is 0.5 at 0.4 seconds.
                        const double fallen = Clamp01((t - settings.dropAt) / (landAt - settings.dropAt));
                        entranceDrop = settings.dropHeight * (1 - curves.EaseIn(fallen));
                        chestRoot->setOpacity(Clamp01((t - settings.dropAt) / settings.dropFade));
                        ApplyChest();
                    }));
    entrance.InsertCallback(landAt, [this] { Land(); });
    entrance.Insert(landAt, Track(settings.springDuration, [this](double t) {
                        // The spring runs from 0 to 1, so what is left of it starts at a full
                        // squash, swings through 0 and comes to rest there. `PlayTap` uses the
                        // same form.
                        entranceSquash = 1 - LuckyBoxCurves::Spring(settings.squashSpring, t);
                        ApplyChest();
                    }));
    entrance.Insert(landAt, Track(settings.shakeDuration, [this](double t) {
                        entranceShake = settings.landShake * (1 - t / settings.shakeDuration) *
                                        std::sin(2 * pi * settings.shakeFrequency * t);
                        ApplyChest();
                    }));
    entrance.Insert(landAt, Track(settings.glowTapPulseDuration, [this](double t) {
                        entranceGlow = settings.landGlow * (1 - curves.EaseOut(t / settings.glowTapPulseDuration));
                        ApplyGlow();
                    }));
    entrance.Insert(landAt, Track(settings.glowTapPulseDuration,
                                  [this](double t) { ApplyWave(lipWave, 0.9, t / settings.glowTapPulseDuration); }));
    for (int slot = 0; slot < starsShown; ++slot)
    {
        const double at = settings.starsAt + settings.starStagger * slot;
        entrance.InsertCallback(at, [this, slot] { Sparkle(slot); });
        entrance.Insert(at, Track(settings.springDuration, [this, slot](double t) {
                            Star(slot)->setScale(LuckyBoxCurves::Spring(settings.landSpring, t));
                        }));
    }
    entrance.Insert(settings.hudInAt, Track(settings.hudInDuration, [this](double t) {
                        ApplyHudIn(curves.EaseOut(t / settings.hudInDuration));
                    }));
    // The entrance counts as over when the HUD is in, whether or not a star's spring still swings.
    entrance.InsertCallback(settings.hudInAt + settings.hudInDuration, [this] { isEntering = false; });
    // The first chest after a launch would land in the dark.
    if (!IsHallDrawn() && PictureDrawing::Patience() != PictureDrawing::NoHurry)
        entrance.Pause();
}

void LuckyBoxOpenAnimator::Land()
{
    if (!skippingEntrance)
        sparks->Burst(ChestCenterInScene(), landCount, landSpeed, settings.landLife,
                      settings.tierColors[std::size_t(tierTo)]);
}

void LuckyBoxOpenAnimator::Sparkle(int slot)
{
    if (skippingEntrance)
        return;
    const QQuickItem* star = Star(slot);
    sparks->Burst(star->mapToScene({star->width() / 2, star->height() / 2}), settings.starSparkleCount, landSpeed,
                  settings.landLife, settings.goldColor);
}

// Completing runs through the callbacks that are still to come. The flag keeps `Land` and
// `Sparkle` silent for that moment, or all their sparks would burst at once.
void LuckyBoxOpenAnimator::CompleteEntrance()
{
    skippingEntrance = true;
    entrance.Complete();
    skippingEntrance = false;
    isEntering = false;
}

void LuckyBoxOpenAnimator::PlayTap(int tapIndex, int levelBefore, int levelAfter, QPointF tapPoint)
{
    const auto index = std::size_t(tapIndex);
    const bool isUpgrade = levelAfter > levelBefore;
    const double weight = isUpgrade ? 1 : settings.noUpgradeWeight;
    QQuickItem* fill = view->DotFill(tapIndex);
    isTapLocked = true;
    // `tapIndex` must be below the `totalTaps` given to `Prepare`; `at` throws otherwise. The
    // squash gets its weight later in `ApplyChest`, while the shake is weighted in its own track.
    taps.at(index).squashWeight = weight;

    Sequence tap = NewSequence();
    tap.Insert(0, Track(settings.springDuration, [this, index](double t) {
                   taps[index].squash = 1 - LuckyBoxCurves::Spring(settings.squashSpring, t);
                   ApplyChest();
               }));
    tap.Insert(0, Track(settings.shakeDuration, [this, index, weight](double t) {
                   taps[index].shake = settings.shakeAmplitude * weight * (1 - t / settings.shakeDuration) *
                                       std::sin(2 * pi * settings.shakeFrequency * t);
                   ApplyChest();
               }));
    tap.Insert(0, Track(settings.springDuration,
                        [this, fill](double t) { fill->setScale(LuckyBoxCurves::Spring(settings.fillSpring, t)); }));
    tap.Insert(0, Track(settings.counterRollDuration, [this](double t) { ApplyCounterRoll(t); }));
    tap.Insert(0, Track(settings.glowTapPulseDuration, [this, index](double t) {
                   taps[index].pulse = settings.glowTapPulse * (1 - curves.EaseOut(t / settings.glowTapPulseDuration));
                   ApplyGlow();
               }));
    InsertRipple(tap, tapPoint);
    if (isUpgrade)
        InsertUpgrade(tap, tapIndex, levelBefore, levelAfter);
    else
        InsertNoUpgrade(tap);
    // The lock has a time of its own and does not wait for the sequence to end. The next tap may
    // therefore start while this one still moves, which is why each has its own channels.
    tap.InsertCallback(isUpgrade ? settings.lockUpgrade : settings.lockNoUpgrade, [this] { Unlock(); });
    // Ended sequences are dropped, running ones stay within reach of `CompleteTaps` and `KillAll`.
    std::erase_if(tapSequences, [](const Sequence& earlier) { return !earlier.IsRunning(); });
    tapSequences.push_back(tap);
}

void LuckyBoxOpenAnimator::InsertRipple(Sequence& sequence, QPointF tapPoint)
{
    // All taps share one ripple, so a new tap also carries along rings that are still running. The
    // tap comes in window coordinates and is turned into the stage's.
    ripple->setPosition(stage->mapFromScene(tapPoint));
    for (int ring = 0; ring < rippleRings->childItems().size(); ++ring)
        sequence.Insert(settings.rippleRingDelay * ring, Track(settings.rippleRingDuration, [this, ring](double t) {
                            ApplyRing(ring, curves.EaseOut(t / settings.rippleRingDuration));
                        }));
    sequence.Insert(0, Track(settings.rippleDotDuration, [this](double t) {
                        rippleDot->setOpacity(settings.rippleDotAlpha *
                                              (1 - curves.EaseOut(t / settings.rippleDotDuration)));
                    }));
}

void LuckyBoxOpenAnimator::InsertUpgrade(Sequence& sequence, int tapIndex, int levelBefore, int levelAfter)
{
    const auto index = std::size_t(tapIndex);
    const int tierBefore = settings.TierOf(levelBefore), tierAfter = settings.TierOf(levelAfter);
    const int starsBefore = StarCount(levelBefore), starsAfter = StarCount(levelAfter);
    // The flying star lands on the last star of the new count: 3 stars give index 2, and 0 or 1
    // give index 0.
    const int newStar = starsAfter < 2 ? 0 : starsAfter - 1;
    // The flash stands at full strength around the swap and so covers the change of pictures. With
    // `flashIn` 0.1, `swapAt` 0.5, holds of 0.05 and 0.1 and `flashOut` 1, it rises for 0.35
    // seconds, holds from 0.45 to 0.6 and fades for 0.4. The times must keep this order, as `rise`
    // and `fade` are divided by.
    const double holdStart = settings.swapAt - settings.flashHoldBefore;
    const double holdEnd = settings.swapAt + settings.flashHoldAfter;
    const double rise = holdStart - settings.flashIn, fade = settings.flashOut - holdEnd;
    const QColor color = settings.tierColors[std::size_t(tierAfter)];
    const int sparkCount = settings.burstBase + tierAfter * settings.burstPerTier;
    // A tap without an upgrade leaves the flash at `smallFlashScale`.
    flash->setScale(1);
    for (QQuickItem* light : {flash, screenFlash})
        light->setProperty("color", color);

    sequence.Insert(settings.flashIn, Track(rise, [this, rise](double t) { ApplyFlash(curves.EaseOut(t / rise)); }));
    sequence.InsertCallback(holdStart, [this] { ApplyFlash(1); });
    sequence.Insert(holdEnd, Track(fade, [this, fade](double t) { ApplyFlash(1 - curves.EaseIn(t / fade)); }));
    // The blend goes back to 0 along with the new tiers, so hall and glow still show the old tier
    // in this frame and the next track fades them over.
    sequence.InsertCallback(settings.swapAt, [=, this] {
        SetChestSprite(levelAfter);
        tierFrom = tierBefore;
        tierTo = tierAfter;
        tierBlend = 0;
        ApplyTier();
        wave->setProperty("color", color);
        sparks->Burst(ChestCenterInScene(), sparkCount, settings.burstSpeed, settings.burstLife, color);
    });
    sequence.Insert(settings.swapAt, Track(settings.tierFadeDuration, [this](double t) {
                        tierBlend = curves.EaseOut(t / settings.tierFadeDuration);
                        ApplyTier();
                        ApplyWave(wave, 0.25, t / settings.tierFadeDuration);
                    }));
    sequence.Insert(settings.swapAt, Track(settings.springDuration, [this, index](double t) {
                        // With a `swapPop` of 0.2 the chest starts at 1.2 and settles at 1,
                        // dipping below it when the spring swings past its goal.
                        taps[index].pop =
                            1 + settings.swapPop - settings.swapPop * LuckyBoxCurves::Spring(settings.swapSpring, t);
                        ApplyChest();
                    }));

    const double flight = settings.flyEnd - settings.flyStart;
    const QPointF from = ChestCenter() + settings.flyStartOffset, to = settings.StarPosition(starsAfter, newStar);
    sequence.InsertCallback(settings.flyStart, [this] { flyStar->setVisible(true); });
    sequence.Insert(settings.flyStart, Track(flight, [this, from, to, flight](double t) {
                        ApplyFly(from, to, curves.EaseInOut(t / flight));
                    }));
    // More stars stand at other places, so the old ones move over during the flight. Without old
    // stars, or with all slots already taken, there is nothing to move.
    if (starsBefore > 0 && starsBefore < starsAfter)
        sequence.Insert(settings.flyStart, Track(flight, [=, this](double t) {
                            const double done = Clamp01(curves.EaseInOut(t / flight));
                            for (int star = 0; star < starsBefore; ++star)
                            {
                                const QPointF old = settings.StarPosition(starsBefore, star);
                                PutStar(star, old + (settings.StarPosition(starsAfter, star) - old) * done);
                            }
                        }));
    sequence.InsertCallback(settings.flyEnd, [=, this] {
        flyStar->setVisible(false);
        // An upgrade may skip levels: from 1 star to 3, one star flies to index 2, but both 1 and
        // 2 appear when it lands.
        for (int star = starsBefore; star < starsAfter; ++star)
        {
            PutStar(star, settings.StarPosition(starsAfter, star));
            ShowStar(star, true);
        }
        sparks->Burst(stage->mapToScene(to), sparkCount, landSpeed, settings.landLife, color);
    });
    sequence.Insert(settings.flyEnd, Track(settings.springDuration, [this, newStar](double t) {
                        Star(newStar)->setScale(1 + settings.landOvershoot *
                                                        (1 - LuckyBoxCurves::Spring(settings.landSpring, t)));
                    }));
}

void LuckyBoxOpenAnimator::InsertNoUpgrade(Sequence& sequence)
{
    sequence.InsertCallback(0, [this] {
        flash->setScale(settings.smallFlashScale);
        flash->setProperty("color", settings.tierColors[std::size_t(tierTo)]);
    });
    sequence.Insert(0, Track(settings.smallFlashOut, [this](double t) {
                        // Negative until `smallFlashIn`, where `EaseIn` gives 0 and the rise alone
                        // counts; afterwards the rise stays at 1 and the fall alone counts. With
                        // 0.1 and 0.5, `out` is -0.125 at 0.05 seconds and 0.5 at 0.3.
                        const double out =
                            (t - settings.smallFlashIn) / (settings.smallFlashOut - settings.smallFlashIn);
                        flash->setOpacity(settings.smallFlashStrength * curves.EaseOut(t / settings.smallFlashIn) *
                                          (1 - curves.EaseIn(out)));
                    }));
    sequence.InsertCallback(settings.flashIn, [this] {
        sparks->Burst(ChestCenterInScene(), fizzleCount, fizzleSpeed, settings.fizzleLife, fizzleColor);
    });
}

void LuckyBoxOpenAnimator::Unlock()
{
    // Cleared before the event, so that a listener already finds the animator unlocked and may
    // start the next tap.
    isTapLocked = false;
    TapUnlocked.Raise();
}

void LuckyBoxOpenAnimator::CompleteTaps()
{
    // The list is emptied first: completing a tap can raise `TapUnlocked`, and a listener that
    // calls `PlayTap` would add to the list while it is being walked through.
    for (Sequence& tap : std::exchange(tapSequences, {}))
        tap.Complete();
}

void LuckyBoxOpenAnimator::PulsePrompt()
{
    StopPrompt();
    promptPulse =
        Track(settings.promptPulsePeriod, [this](double t) {
            // Half a sine for each period: the line grows from 1 and is back at 1 when the loop
            // starts again.
            readyLine->setScale(1 + settings.promptPulseScale * std::sin(pi * t / settings.promptPulsePeriod));
        }).SetLoops(0);
}

void LuckyBoxOpenAnimator::StopPrompt()
{
    promptPulse.Kill();
    // A pulse killed on its way leaves the line swollen.
    readyLine->setScale(1);
}

void LuckyBoxOpenAnimator::KillAll()
{
    ambient.Kill();
    std::exchange(entrance, Sequence::None()).Kill();
    isEntering = false;
    KillOpening();
    continueTween.Kill();
    StopPrompt();
    for (Sequence& tap : std::exchange(tapSequences, {}))
        tap.Kill();
    // Cleared by hand, like `isEntering` above, because the callbacks that would do it are dropped
    // with their sequences.
    isTapLocked = false;
    sparks->Clear();
}
