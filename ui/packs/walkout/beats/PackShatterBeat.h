/*
 * Declares the beat that turns a charged pack into a dark card, with the times and peaks that its
 * three stages share. Insert only schedules; the changes happen while the timeline runs.
 */
#pragma once

#include "ui/packs/walkout/beats/WalkoutBeat.h"
#include "ui/packs/walkout/light/GlowStripGraphic.h"
#include "ui/packs/walkout/light/WalkoutParticles.h"
#include "ui/packs/walkout/shatter/PackPicture.h"
#include "ui/packs/walkout/shatter/PackShatterEffect.h"

/// Light breaks through the pack, its shards fly off, and a dark card stands there.
class PackShatterBeat : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(VisualElement, packRoot)
    ELEMENT(PackPicture, packImage)
    ELEMENT(VisualElement, packHalo)
    ELEMENT(CircuitTraceGraphic, traces)
    ELEMENT(PackShatterEffect, shatter)
    ELEMENT(VisualElement, coreGlow)
    ELEMENT(VisualElement, coreVeil) // the same light, in front of the card that comes out of it
    ELEMENT(VisualElement, coreFlash)
    ELEMENT(VisualElement, rays)
    ELEMENT(VisualElement, screenGlow)
    ELEMENT(WalkoutParticles, sparks)
    ELEMENT(WalkoutParticles, debris)
    ELEMENT(WalkoutParticles, embers)
    ELEMENT(QQuickItem, cardRoot)
    ELEMENT(GroupElement, blackCard)
    ELEMENT(VisualElement, cardHalo)
    ELEMENT(VisualElement, rimGlow)
    SETTING(double, hazePeak, 0.55)
    SETTING(double, rimLightPeak, 0.35)
    SETTING(double, crackAt, 1.21)
    SETTING(double, burstAt, 1.37)
    SETTING(double, screenGlowPeak, 0.14)
    SETTING(double, raysPeak, 0.6)
    SETTING(double, cardAt, 1.39)
    SETTING(double, cardSettledAt, 2.67)
    SETTING(double, chargedHaloAlpha, 0.5)
public:
    explicit PackShatterBeat(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    // Also returns cardRoot to its place and size and hides blackCard, since InsertCard changes
    // them.
    void ResetState();
    // Reads the times while scheduling, so a setting changed afterwards doesn't move what is
    // already on the timeline.
    void Insert(const WalkoutTimeline& timeline);

private:
    // Leaves coreFlash, rays and screenGlow lit, which InsertBurst then fades out.
    void InsertCrack(const WalkoutTimeline& timeline);
    void InsertBurst(const WalkoutTimeline& timeline);
    // Its last move ends 1.64 seconds after cardAt, by default at 3.03, later than cardSettledAt,
    // which only ends the scaling.
    void InsertCard(const WalkoutTimeline& timeline);
};
