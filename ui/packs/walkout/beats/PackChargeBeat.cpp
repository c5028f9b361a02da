/*
 * Puts the pack's sinking, its swelling, the circuits and the warming halo on a timeline as
 * separate tweens with fixed start values. ResetState sets the same start values directly, so the
 * two have to agree.
 */
#include "ui/packs/walkout/beats/PackChargeBeat.h"

#include "engine/motion/Offset.h"

using namespace WalkoutBeat;

void PackChargeBeat::ResetState()
{
    packRoot->SetActive(true);
    packRoot->setScale(1);
    ItemOffset::Put(packRoot, {});
    SetColor(packHalo, haloColor);
    traces->SetActive(true);
    traces->SetPlayhead(0);
    traces->SetIntensity(1);
}

void PackChargeBeat::Insert(const WalkoutTimeline& timeline)
{
    const QPointF low(0, floatDrop);
    timeline.Move(0, floatLow, packRoot, {}, low, inOutSine);
    timeline.Move(floatLow, chargeEnd - floatLow, packRoot, low, low * 0.62, inOutSine);
    timeline.Scale(0, 0.5, packRoot, 1, peakScale, outSine);
    timeline.Float(
        0, chargeEnd, 0, chargeEnd, [this](double seconds) { traces->SetPlayhead(seconds); }, linear);
    constexpr double warms = 0.55;
    // Begins at 0.55 and lasts until crackAt, so with 1.21 the halo warms for 0.66 seconds.
    timeline.Float(
        warms, crackAt - warms, 0, 1,
        [this](double part) {
            SetColor(packHalo, TweenValue<QColor>::Between(haloColor, chargedHaloColor, std::clamp(part, 0.0, 1.0)));
        },
        inQuad);
}
