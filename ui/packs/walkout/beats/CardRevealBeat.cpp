/*
 * Builds up light around the card and then uncovers it in a flash. InsertBuild raises rays, glow
 * and streaks up to the reveal, and InsertReveal takes them from those same values back to
 * nothing, so the two have to be changed together. The card is made active at the start of the
 * build but stays transparent until ShowCard.
 */
#include "ui/packs/walkout/beats/CardRevealBeat.h"

using namespace WalkoutBeat;

void CardRevealBeat::ResetState()
{
    realCard->SetActive(false);
    duplicateCard->SetActive(false);
    Disable({buildRays, cardHalo, revealGlow, revealFlash});
    for (WalkoutParticles* particles : {goldStreaks, violetStreaks, revealBurst})
        particles->Clear();
}

void CardRevealBeat::Insert(const WalkoutTimeline& timeline, bool isDuplicate, bool hasBar)
{
    InsertBuild(timeline);
    // The tween begins at 1 whatever it finds, so without this condition a bar that was never
    // brought in would flash up just before the reveal.
    if (hasBar)
        timeline.Fade(revealAt - 0.06, 0.08, barGroup, 1, 0, linear);
    InsertReveal(timeline, isDuplicate);
}

void CardRevealBeat::InsertBuild(const WalkoutTimeline& timeline)
{
    const double b = buildAt, r = revealAt;
    timeline.Fade(b, 0.16, buildRays, 0, 0.85, linear);
    timeline.Scale(b, 0.5, buildRays, 0.8, 1, outQuad);
    // With the build at 6.46 and the reveal at 7.42 the turn ends at 8.30, the moment at which
    // InsertReveal has faded the rays out.
    timeline.Turn(b, 1.84, buildRays, 0, 14, linear);
    timeline.Fade(b, r - b - 0.02, screenGlow, 0, screenGlowBuild, inQuad);
    timeline.Float(
        b, r - b, streakRate.x(), streakRate.y(), [this](double rate) { SetStreakRate(rate); }, inQuad);
    timeline.Scale(b, 0.14, cardRoot, 1, 1.04, outQuad);
    timeline.Effect(b + 0.02, [this] {
        goldStreaks->Play();
        violetStreaks->Play();
    });
    timeline.Fade(b + 0.04, 0.42, cardHalo, 0, 0.9, outQuad);
    timeline.Fade(b + 0.04, 0.3, rimGlow, 0, 1, linear);
    timeline.Scale(b + 0.14, 0.4, cardRoot, 1.04, 1, inOutSine);
    // Takes over from the slow rise, which ends 0.02 before the reveal, and peaks 0.02 after it,
    // where the fade in InsertReveal begins.
    timeline.Fade(r - 0.02, 0.04, screenGlow, screenGlowBuild, screenGlowFlash, linear);
}

void CardRevealBeat::InsertReveal(const WalkoutTimeline& timeline, bool isDuplicate)
{
    const double r = revealAt;
    // Its pictures are drawn before anybody sees it: the light must not go up on half a card.
    timeline.Call(buildAt, [hidden = isDuplicate ? duplicateCard : realCard] {
        // Set directly, because WalkoutTimeline::SetAlpha would switch the card off at 0.
        hidden->setOpacity(0);
        hidden->SetActive(true);
    });
    // A Call, so that a skip past the reveal still leaves the right card showing; the burst below
    // may be dropped.
    timeline.Call(r, [this, isDuplicate] { ShowCard(isDuplicate); });
    timeline.Scale(r, 0.62, cardRoot, landingScale, 1, QEasingCurve::OutCubic);
    timeline.Fade(r, 0.55, cardHalo, 0.9, 0, inQuad);
    timeline.Fade(r, 0.12, rimGlow, 1, 0, linear);
    timeline.Fade(r, 0.02, revealGlow, 0, 1, linear);
    timeline.Scale(r, 0.4, revealGlow, 0.6, 1.6, outQuad);
    timeline.Fade(r, 0.02, revealFlash, 0, revealFlashPeak, linear);
    timeline.Effect(r, [this] { revealBurst->Play(); });
    timeline.Fade(r + 0.02, 0.9, screenGlow, screenGlowFlash, 0, outQuad);
    timeline.Fade(r + 0.06, 0.25, revealFlash, revealFlashPeak, 0, QEasingCurve::InOutQuad);
    timeline.Fade(r + 0.08, 0.34, revealGlow, 1, 0, outQuad);
    timeline.Float(
        r + 0.1, 0.8, streakRate.y(), 0, [this](double rate) { SetStreakRate(rate); }, outQuad);
    timeline.Fade(r + 0.18, 0.7, buildRays, 0.85, 0, inQuad);
    // The rate has just reached 0 here. As a Call it also stops streaks that were playing when a
    // skip began.
    timeline.Call(r + 0.9, [this] {
        goldStreaks->Stop();
        violetStreaks->Stop();
    });
}

void CardRevealBeat::ShowCard(bool isDuplicate)
{
    // The black card gives way at the same moment; the card that was not chosen stays inactive
    // from ResetState.
    blackCard->setOpacity(0);
    WalkoutTimeline::SetAlpha(isDuplicate ? duplicateCard : realCard, 1);
}

void CardRevealBeat::SetStreakRate(double rate)
{
    goldStreaks->SetRate(rate);
    // The violet streaks follow the gold ones at a fixed share, so one tween drives both.
    violetStreaks->SetRate(violetShare * rate);
}
