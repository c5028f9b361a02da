#pragma once

#include "engine/elements/ImageElement.h"
#include "foundation/widgets/WidgetBehaviour.h"

/// One icon on its way into the header, with two ghosts behind it.
class CurrencyFlyIcon : public WidgetBehaviour
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ImageElement, icon)
    ELEMENT(ImageElement, ghostA)
    ELEMENT(ImageElement, ghostB)
    Q_PROPERTY(double launchPunch MEMBER launchPunch)
    Q_PROPERTY(double launchPunchDuration MEMBER launchPunchDuration)
    Q_PROPERTY(double flightDuration MEMBER flightDuration)
    Q_PROPERTY(double spinDegrees MEMBER spinDegrees)
    Q_PROPERTY(double arcHeightMin MEMBER arcHeightMin)
    Q_PROPERTY(double arcHeightMax MEMBER arcHeightMax)
    Q_PROPERTY(double ghostAlpha MEMBER ghostAlpha)
    Q_PROPERTY(double ghostScale MEMBER ghostScale)
    Q_PROPERTY(double ghostStagger MEMBER ghostStagger)
public:
    explicit CurrencyFlyIcon(QQuickItem* parent = nullptr) : WidgetBehaviour(parent) {}

    struct Flight
    {
        QPointF from;
        QPointF to;
        QString sprite;
        QColor tint;
        double delay = 0;
    };
    /// `landed` runs once: when it lands, or when it is taken off the screen before.
    void Launch(const Flight& flight, IRandom& random, std::function<void()> landed);

protected:
    void OnDisabled() override;

private:
    void AddGhost(ImageElement* ghost, const std::vector<QPointF>& path, double start);

    double launchPunch = 0.35;
    double launchPunchDuration = 0.12;
    double flightDuration = 0.55;
    double spinDegrees = 100;
    double arcHeightMin = 90;
    double arcHeightMax = 170;
    double ghostAlpha = 0.35;
    double ghostScale = 0.85;
    double ghostStagger = 0.035;
    Sequence sequence = Sequence::None();
    std::function<void()> onImpact;
};

/// Dots that spray where an icon lands. The dots are the items inside it.
class CurrencyGainImpactBurst : public WidgetBehaviour
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double travelDistance MEMBER travelDistance)
    Q_PROPERTY(double duration MEMBER duration)
public:
    explicit CurrencyGainImpactBurst(QQuickItem* parent = nullptr) : WidgetBehaviour(parent) {}

    /// `ended` runs once, also when the burst is taken off the screen.
    void Play(QPointF at, IRandom& random, std::function<void()> ended);

protected:
    void OnDisabled() override;

private:
    double travelDistance = 40;
    double duration = 0.28;
    Sequence sequence = Sequence::None();
    std::function<void()> onComplete;
};
