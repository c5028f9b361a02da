/*
 * Declares a burst whose numbers are ranges: each spark draws its own distance, duration and size
 * between the minimum and the maximum, and all of them can be set from QML.
 */
#pragma once

#include "foundation/widgets/WidgetBehaviour.h"

#include <QQmlComponent>

/// Throws sparks out of its middle.
class UISparkBurst : public WidgetBehaviour
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQmlComponent* spark MEMBER spark REQUIRED)
    Q_PROPERTY(int count MEMBER count)
    Q_PROPERTY(double minDistance MEMBER minDistance)
    Q_PROPERTY(double maxDistance MEMBER maxDistance)
    Q_PROPERTY(double minDuration MEMBER minDuration)
    Q_PROPERTY(double maxDuration MEMBER maxDuration)
    Q_PROPERTY(double minScale MEMBER minScale)
    Q_PROPERTY(double maxScale MEMBER maxScale)
    Q_PROPERTY(double gravity MEMBER gravity)
    Q_PROPERTY(double spin MEMBER spin)
public:
    explicit UISparkBurst(QQuickItem* parent = nullptr) : WidgetBehaviour(parent) {}

    void Play();
    void Stop();

protected:
    void OnCreated() override;
    // A burst that is cut off by leaving the screen does not go on when the item returns.
    void OnDisabled() override { Stop(); }

private:
    void AddSpark(QQuickItem* item);

    QQmlComponent* spark = nullptr;
    int count = 18;
    double minDistance = 120;
    double maxDistance = 320;
    double minDuration = 0.55;
    double maxDuration = 0.85;
    double minScale = 0.5;
    double maxScale = 1.1;
    // How far a spark has sunk when its flight ends, not a speed.
    double gravity = 90;
    double spin = 180; // degrees
    // Empty until OnCreated has run; the items belong to this object as their QObject parent, so
    // nothing is deleted here.
    std::vector<QQuickItem*> sparks;
    Sequence burst = Sequence::None();
};
