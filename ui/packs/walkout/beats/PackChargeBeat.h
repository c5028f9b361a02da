#pragma once

#include "ui/packs/walkout/beats/WalkoutBeat.h"
#include "ui/packs/walkout/light/GlowStripGraphic.h"

/// The pack sinks and rises, circuits grow over it, and its halo turns from the question's colour into the card's.
class PackChargeBeat : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(VisualElement, packRoot)
    ELEMENT(VisualElement, packHalo)
    ELEMENT(CircuitTraceGraphic, traces)
    SETTING(double, chargeEnd, 1.25)
    SETTING(double, crackAt, 1.21) // by then the halo is fully charged
    SETTING(double, floatDrop, 45)
    SETTING(double, floatLow, 0.75) // when the pack is lowest
    SETTING(double, peakScale, 1.02)
    SETTING(QColor, haloColor, QColor::fromRgbF(0.62f, 0.5f, 1, 0.4f))
    SETTING(QColor, chargedHaloColor, QColor::fromRgbF(1, 0.72f, 0.42f, 0.5f))
public:
    explicit PackChargeBeat(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    void ResetState();
    void Insert(const WalkoutTimeline& timeline);
};
