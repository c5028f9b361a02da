/*
 * Schedules the pack's break on a timeline in three overlapping stages: the crack around crackAt,
 * the burst around burstAt and the card from cardAt. Later tweens take up the end values of
 * earlier ones, such as raysPeak or screenGlowPeak, so that no light jumps between stages.
 * ResetState puts out the lights, clears the particles and shows the picture again that the crack
 * hides.
 */
#include "ui/packs/walkout/beats/PackShatterBeat.h"

#include "engine/motion/Offset.h"

using namespace WalkoutBeat;

void PackShatterBeat::ResetState()
{
    shatter->Prepare();
    packImage->setOpacity(1);
    Disable({coreGlow, coreVeil, coreFlash, rays, screenGlow});
    for (WalkoutParticles* particles : {sparks, debris, embers})
        particles->Clear();
    ItemOffset::Put(cardRoot, {});
    cardRoot->setScale(1);
    blackCard->setOpacity(0);
}

void PackShatterBeat::Insert(const WalkoutTimeline& timeline)
{
    InsertCrack(timeline);
    InsertBurst(timeline);
    InsertCard(timeline);
    timeline.Call(2.6, [this] { packRoot->SetActive(false); });
}

void PackShatterBeat::InsertCrack(const WalkoutTimeline& timeline)
{
    const double k = crackAt;
    // One after the other while the pack charges: all at once would be felt as a jolt.
    constexpr double begin = 0.25;
    // With the default crackAt of 1.21 the cuts spread over 0.91 seconds; for a Count() of 7 they
    // come 0.13 seconds apart. The picture is asked for only when a cut is due, and a null one
    // skips that cut.
    for (int i = 0; i < shatter->Count(); ++i)
        timeline.Call(begin + (k - 0.05 - begin) * i / shatter->Count(), [this, i] {
            if (const QImage picture = packImage->Picture(); !picture.isNull())
                shatter->Cut(picture, i);
        });
    timeline.Fade(k - 0.02, 0.05, coreFlash, 0, 1, linear);
    timeline.Scale(k - 0.02, 0.14, coreFlash, 0.5, 1.25, outQuad);
    timeline.Fade(k - 0.02, 0.06, rays, 0, raysPeak, linear);
    timeline.Scale(k - 0.02, 0.35, rays, 0.75, 1.35, outQuad);
    timeline.Turn(k - 0.02, 0.35, rays, -4, 6, linear);
    timeline.Fade(k, 0.06, coreGlow, 0, 1, linear);
    timeline.Scale(k, 0.12, coreGlow, 0.35, 1, outQuad);
    timeline.Float(
        k, 0.08, 1, 0, [this](double value) { traces->SetIntensity(value); }, linear);
    timeline.Fade(k, 0.12, packHalo, chargedHaloAlpha, 0, linear);
    // The effect gets the picture in the same call that hides the image, so one takes over from
    // the other at a single moment.
    timeline.Call(k + 0.02, [this] {
        shatter->Bind(packImage->Picture());
        packImage->setOpacity(0);
    });
    shatter->Insert(timeline, k + 0.02, burstAt);
    timeline.Fade(k + 0.03, 0.05, screenGlow, 0, screenGlowPeak, linear);
    timeline.Effect(k + 0.05, [this] { sparks->Play(); });
}

void PackShatterBeat::InsertBurst(const WalkoutTimeline& timeline)
{
    const double u = burstAt;
    timeline.Fade(u - 0.06, 0.09, coreFlash, 1, 0, inQuad);
    timeline.Fade(u, 0.18, rays, raysPeak, 0, inQuad);
    timeline.Effect(u, [this] { debris->Play(); });
    timeline.Effect(u + 0.01, [this] { embers->Play(); });
    timeline.Fade(u + 0.05, 0.3, screenGlow, screenGlowPeak, 0, outQuad);
}

void PackShatterBeat::InsertCard(const WalkoutTimeline& timeline)
{
    const double a = cardAt;
    const QPointF high(0, -17);
    // The glow goes out at the moment its veil starts at full strength, so the light moves in
    // front of the card.
    timeline.Call(a, [this] { Disable({coreGlow}); });
    timeline.Fade(a, 0.28, coreVeil, 1, 0, inQuad);
    timeline.Fade(a, 0.08, blackCard, 0, 1, linear);
    timeline.Fade(a, 0.06, cardHalo, 0, hazePeak, linear);
    timeline.Scale(a, 0.14, cardRoot, 0.86, 0.96, outQuad);
    timeline.Move(a, 0.39, cardRoot, {}, high, outSine);
    timeline.Fade(a + 0.03, 0.1, rimGlow, 0, rimLightPeak, linear);
    timeline.Fade(a + 0.12, 0.35, cardHalo, hazePeak, 0, inQuad);
    // Starts where the 0.14 second swell ends and takes what is left until cardSettledAt: 2.67 -
    // 1.39 - 0.14 = 1.14 seconds.
    timeline.Scale(a + 0.14, cardSettledAt - a - 0.14, cardRoot, 0.96, 1, outSine);
    timeline.Move(a + 0.39, 0.92, cardRoot, high, -high, inOutSine);
    timeline.Fade(a + 0.4, 0.6, rimGlow, rimLightPeak, 0, inQuad);
    timeline.Move(a + 1.31, 0.33, cardRoot, -high, {}, inOutSine);
}
