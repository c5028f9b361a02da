/*
 * Plays the opening of a chest on one timed sequence and leaves the prize card and its continue
 * button on the stage. PlayOpening inserts all the steps at once; the sequence then runs until
 * Hold pauses it and goes on when ReleaseOpening is called, or runs straight through if that call
 * came first. The flags tell a planned end from a broken one: if the sequence dies by itself,
 * EndShow jumps to the final picture, though not before the opening is released. `settled` keeps
 * RewardSettled from being raised again for a prize that was already announced.
 */
#include "engine/motion/Offset.h"
#include "ui/luckybox/animation/LuckyBoxOpenAnimator.h"

#include <numbers>

// The opening of the chest, and the prize that comes out of it.

void LuckyBoxOpenAnimator::ResetOpeningVisuals(int level)
{
    released = holding = settled = hasFailed = trembling = false;
    swell = openSquash = openShake = openPulse = openingGlow = 0;
    chestRoot->setVisible(true);
    SetChestSprite(level);
    for (QQuickItem* light :
         std::initializer_list<QQuickItem*>{leak, raysBack, raysFront, whiteout, flash, screenFlash, rippleDot, wave})
        light->setOpacity(0);
    for (const QQuickItem* group : {latchGlints, rippleRings})
        for (QQuickItem* light : group->childItems())
            light->setOpacity(0);
    leak->setScale(1);
    flyStar->setVisible(false);
    hud->setOpacity(1);
    rewardCard->SetActive(false);
    cardShine->SetProgress(SweepLight::Off);
    continueButton->SetActive(false);
    continueButton->SetInteractable(false);
    continueButton->setOpacity(0);
    ItemOffset::Put(continueButton, {});
    // These two come last, because they apply the values that were reset above.
    ApplyGlow();
    ApplyChest();
}

void LuckyBoxOpenAnimator::ApplyGlowBuild(double k)
{
    // Read before the height changes: the leak grows from its middle and so stays on the lid's
    // gap. With the default settings it is 182 high at `k` 0 and 394 at 1, so its top rises by
    // 106.
    const double middle = leak->y() + leak->height() / 2;
    leak->setHeight(settings.leakHeight + settings.leakGrow * k);
    leak->setY(middle - leak->height() / 2);
    leak->setOpacity(settings.leakAlpha + settings.leakAlphaGrow * k);
    raysBack->setOpacity(settings.raysBackIntensity * k);
    raysFront->setOpacity(settings.raysFrontIntensity * k);
    openingGlow = settings.glowOpening * k;
    ApplyGlow();
}

void LuckyBoxOpenAnimator::ApplyCard(double t)
{
    const double sprung = LuckyBoxCurves::Spring(settings.cardSpring, t);
    // With the default settings a spring value of 0 gives a scale of 0.6 * 1.6 = 0.96, and 1 gives
    // 1.6. An overshoot reaches the scale, while the opacity is clamped and is full from a third
    // of the way on.
    rewardCard->setScale((settings.cardScaleFrom + sprung * (1 - settings.cardScaleFrom)) * settings.rewardCardScale);
    rewardCard->setOpacity(std::clamp(3 * sprung, 0.0, 1.0));
    // ShowCard passes 0, which leaves the back rays as they are; they change with the first step
    // after it.
    if (t > 0)
        raysBack->setOpacity(settings.raysRevealIntensity);
}

void LuckyBoxOpenAnimator::ColorRays(int level)
{
    // Kept for the later bursts and for EndShow, which have no level of their own.
    openingTier = settings.TierOf(level);
    const QColor color = settings.tierColors[std::size_t(openingTier)];
    raysBack->setProperty("color", color);
    raysFront->setProperty("color", TweenValue<QColor>::Between(color, Qt::white, settings.raysFrontWhite));
    wave->setProperty("color", color);
    raysBack->setOpacity(0);
    raysFront->setOpacity(0);
}

void LuckyBoxOpenAnimator::PlayOpening(int level, QPointF tapPoint)
{
    StopPrompt();
    // KillOpening lowers isOpening first, so replacing a running sequence does not count as a
    // failure.
    KillOpening();
    released = holding = settled = hasFailed = false;
    ColorRays(level);
    // The light comes out where the lid ends.
    const QPointF gap = GapOf(openingTier);
    // The gap is measured from the chest's centre, but the leak and the glints are placed from its
    // top.
    const double gapInChest = chestRoot->height() / 2 + gap.y();
    // Only the middle matters here. ApplyGlowBuild keeps it, whatever height the leak has at this
    // moment.
    leak->setY(gapInChest - leak->height() / 2);
    for (QQuickItem* glint : latchGlints->childItems())
        glint->setY(gapInChest - glint->height() / 2);
    const QPointF lid = ChestCenter() + gap;
    raysFront->setPosition(lid - QPointF(raysFront->width(), raysFront->height()) / 2);

    opening = NewSequence();
    isOpening = true;
    // A finished opening must lower the flag, or a later kill would look like a failure to
    // OnOpeningKilled.
    opening.OnComplete([this] { isOpening = false; });
    opening.OnKill([this] { OnOpeningKilled(); });
    InsertRipple(opening, tapPoint);
    opening.Insert(0, Track(settings.springDuration, [this](double t) {
                       openSquash = 1 - LuckyBoxCurves::Spring(settings.squashSpring, t);
                       ApplyChest();
                   }));
    opening.Insert(0, Track(settings.shakeDuration, [this](double t) {
                       // The swing fades evenly to nothing: of 15 units, 7.5 are left after 0.15
                       // of the 0.3 seconds.
                       openShake = settings.shakeAmplitude * (1 - t / settings.shakeDuration) *
                                   std::sin(2 * std::numbers::pi * settings.shakeFrequency * t);
                       ApplyChest();
                   }));
    opening.Insert(0, Track(settings.glowTapPulseDuration, [this](double t) {
                       openPulse = settings.glowTapPulse * (1 - curves.EaseOut(t / settings.glowTapPulseDuration));
                       ApplyGlow();
                   }));
    // No later step lowers this flag, so it stays up through the hold, until ResetOpeningVisuals.
    opening.InsertCallback(settings.swellAt, [this] { trembling = true; });
    opening.Insert(settings.swellAt, Track(settings.whiteoutAt - settings.swellAt, [this](double t) {
                       // Divided by swellDuration, not by the length of the track: 0.85 / 1.55
                       // leaves the swell at about 0.55 when the chest disappears.
                       swell = t / settings.swellDuration;
                       ApplyChest();
                   }));
    for (int glint = 0; glint < latchGlints->childItems().size(); ++glint)
        InsertLatch(opening, glint);
    InsertWhiteout(opening);
    InsertReveal(opening);
}

void LuckyBoxOpenAnimator::InsertLatch(Sequence& sequence, int glint)
{
    // Each child of latchGlints needs its own entry in latchAt; `at` throws if there are more
    // glints than times.
    const double at = settings.latchAt.at(std::size_t(glint));
    QQuickItem* light = latchGlints->childItems().at(glint);
    sequence.Insert(at, Track(settings.latchOut, [this, light](double t) {
                        // Both times count from the start of the glint: it rises for 0.06 seconds
                        // and fades over the other 0.24, so `out` is 0.5 at 0.18.
                        const double out = (t - settings.latchIn) / (settings.latchOut - settings.latchIn);
                        light->setOpacity(curves.EaseOut(t / settings.latchIn) * (1 - curves.EaseIn(out)));
                    }));
    sequence.InsertCallback(at, [this, light] {
        sparks->Burst(light->mapToScene({light->width() / 2, light->height() / 2}), settings.latchCount,
                      settings.latchSpeed, settings.latchLife, settings.goldColor);
    });
}

void LuckyBoxOpenAnimator::InsertWhiteout(Sequence& sequence)
{
    // These lengths are divisors below and are captured by value, since the steps run long after
    // this method has returned.
    const double build = settings.whiteoutAt - settings.glowAt;
    const double ramp = settings.whiteoutAt - settings.whiteoutRampAt;
    const double clearing = settings.clearAt - settings.whiteoutHoldEnd;
    sequence.Insert(settings.glowAt,
                    Track(build, [this, build](double t) { ApplyGlowBuild(curves.EaseOut(t / build)); }));
    // The pause falls where the glow, the whiteout and the fading of the HUD begin, so all three
    // wait for the release.
    sequence.InsertCallback(settings.whiteoutRampAt, [this] { Hold(); });
    sequence.Insert(settings.whiteoutRampAt, Track(ramp, [this, ramp](double t) {
                        whiteout->setOpacity(settings.whiteoutAlpha * curves.EaseOut(t / ramp));
                    }));
    sequence.Insert(settings.whiteoutAt - settings.hudFade,
                    Track(settings.hudFade, [this](double t) { hud->setOpacity(1 - t / settings.hudFade); }));
    // The chest is taken away at the moment when the whiteout has reached its full strength.
    sequence.InsertCallback(settings.whiteoutAt, [this] { Burst(); });
    sequence.Insert(settings.whiteoutAt, Track(settings.whiteoutHoldEnd - settings.whiteoutAt, [this](double t) {
                        ApplyWave(wave, 0.3, t / (settings.whiteoutHoldEnd - settings.whiteoutAt));
                    }));
    sequence.Insert(settings.whiteoutHoldEnd, Track(clearing, [this, clearing](double t) {
                        whiteout->setOpacity(settings.whiteoutAlpha * (1 - curves.EaseIn(t / clearing)));
                    }));
}

void LuckyBoxOpenAnimator::InsertReveal(Sequence& sequence)
{
    // The card enters at 1.2, while the whiteout clears between 1.165 and 1.33, so it emerges from
    // the white.
    sequence.InsertCallback(settings.cardAt, [this] { ShowCard(); });
    sequence.Insert(settings.cardAt, Track(settings.springDuration, [this](double t) { ApplyCard(t); }));
    sequence.InsertCallback(settings.settleAt, [this] { Settle(); });
    sequence.Insert(settings.settleAt, Track(settings.sheenDuration, [this](double t) {
                        const double done = std::clamp(double(curves.EaseInOut(t / settings.sheenDuration)), 0.0, 1.0);
                        // Runs from -0.2 to 1.2, past both ends of the share, and is at 0.5 when
                        // half done.
                        cardShine->SetProgress(cardShine->Across(-0.2 + 1.4 * done));
                    }));
    sequence.InsertCallback(settings.promptAt, [this] { ShowContinue(); });
}

void LuckyBoxOpenAnimator::Hold()
{
    // The release came before this point, so there is nothing to wait for.
    if (released)
        return;
    holding = true;
    opening.Pause();
}

void LuckyBoxOpenAnimator::ReleaseOpening()
{
    // Set even when nothing is held yet, so that Hold lets the sequence pass and a later failure
    // can end the show at once.
    released = true;
    if (std::exchange(holding, false))
        opening.Resume();
    // The sequence broke before the release; OnOpeningKilled left the ending to this call.
    if (hasFailed)
        EndShow();
}

void LuckyBoxOpenAnimator::Burst()
{
    chestRoot->setVisible(false);
    raysFront->setOpacity(0);
    openingGlow = settings.glowReveal;
    ApplyGlow();
    sparks->Burst(ChestCenterInScene(), settings.whiteoutCount, settings.whiteoutSpeed, settings.whiteoutLife,
                  settings.tierColors[std::size_t(openingTier)]);
}

void LuckyBoxOpenAnimator::ShowCard()
{
    rewardCard->SetActive(true);
    ApplyCard(0);
}

void LuckyBoxOpenAnimator::Settle()
{
    sparks->Burst(rewardCard->mapToScene({rewardCard->width() / 2, rewardCard->height() / 2}), settings.settleCount,
                  settings.settleSpeed, settings.settleLife, settings.tierColors[std::size_t(openingTier)]);
    // Set before the event is raised, so that an EndShow during or after it does not raise it
    // again.
    settled = true;
    RewardSettled.Raise();
}

void LuckyBoxOpenAnimator::ShowContinue()
{
    continueButton->SetActive(true);
    continueButton->SetInteractable(true);
    // This tween is separate from the sequence, because ShowRevealed needs it when no sequence is
    // left. The button takes input from the start of its fade.
    continueTween.Kill();
    continueTween = Track(settings.continueDuration, [this](double t) {
        const double done = curves.EaseOut(t / settings.continueDuration);
        continueButton->setOpacity(done);
        ItemOffset::Put(continueButton, {0, (1 - done) * settings.continueRise});
    });
}

void LuckyBoxOpenAnimator::CancelOpening(int level)
{
    // Everything that moves is stopped before the reset, or a running step could write over it.
    // RewardSettled is not raised here.
    KillOpening();
    continueTween.Kill();
    sparks->Clear();
    ResetOpeningVisuals(level);
}

void LuckyBoxOpenAnimator::KillOpening()
{
    // Lowered before the kill, so that OnOpeningKilled sees an intended end and returns.
    isOpening = false;
    // The member is already empty when the callbacks of the kill run.
    std::exchange(opening, Sequence::None()).Kill();
}

void LuckyBoxOpenAnimator::OnOpeningKilled()
{
    // False after completion or KillOpening. Clearing it here also keeps the kill inside EndShow
    // from coming back in.
    if (!std::exchange(isOpening, false))
        return;
    // Something in it failed. The player has his prize all the same, or will have it.
    hasFailed = true;
    if (released)
        EndShow();
}

void LuckyBoxOpenAnimator::EndShow()
{
    // Read first, because ShowRevealed resets `settled` on its way.
    const bool isOwed = !settled;
    // The reverse of TierOf: tier 2 goes back as level 3.
    ShowRevealed(openingTier + 1);
    settled = true;
    if (isOwed)
        RewardSettled.Raise();
}

void LuckyBoxOpenAnimator::ShowRevealed(int level)
{
    KillAll();
    ResetEntrance();
    ResetOpeningVisuals(level);
    ColorRays(level);
    // The resets above show the chest and the HUD again, so both are hidden only now.
    chestRoot->setVisible(false);
    hud->setOpacity(0);
    openingGlow = settings.glowReveal;
    rewardCard->SetActive(true);
    // The end of the spring's time gives the resting card, and also lights the back rays that
    // ColorRays has just put out.
    ApplyCard(settings.springDuration);
    ShowContinue();
    StartAmbient();
}
