#pragma once

#include "ui/packs/walkout/beats/WalkoutBeat.h"
#include "ui/packs/walkout/light/GlowStripGraphic.h"
#include "ui/packs/walkout/light/WalkoutParticles.h"

/// Two ribbons of light wind up around the card, which rises with them and comes back.
class RibbonBeat : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(HelixRibbonGraphic, backRibbons)
    ELEMENT(HelixRibbonGraphic, frontRibbons)
    ELEMENT(QQuickItem, headSparkles) // its children, one for the head of each ribbon, each in the ribbons' middle
    ELEMENT(QQuickItem, cardRoot)
    SETTING(double, startAt, 8.2)
    SETTING(double, duration, 1.8)
    SETTING(double, sparkleRate, 45) // a second, for a ribbon that is fully seen
    SETTING(double, floatStart, 8.29)
    SETTING(double, floatPeak, 9.05)
    SETTING(double, floatEnd, 9.92)
    SETTING(double, floatHeight, 62)
public:
    explicit RibbonBeat(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    void ResetState();
    void Insert(const WalkoutTimeline& timeline);
    void SetPlayhead(double seconds);
    void SetIntensity(double value);
    double FloatHeight() const { return floatHeight; }

private:
    std::vector<WalkoutParticles*> Sparkles() const;
};
