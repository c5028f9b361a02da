#pragma once

#include "foundation/widgets/WidgetBehaviour.h"

/// The burst of light along a bar that has just been refilled. `RecoveryBurst.qml` draws it from `progress`, between
/// two fractions of the bar.
class RecoveryBurstEffect : public WidgetBehaviour
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double duration MEMBER duration)
    Q_PROPERTY(double progress MEMBER progress NOTIFY progressChanged)
    Q_PROPERTY(double from MEMBER from NOTIFY rangeChanged)
    Q_PROPERTY(double to MEMBER to NOTIFY rangeChanged)
public:
    explicit RecoveryBurstEffect(QQuickItem* parent = nullptr) : WidgetBehaviour(parent) { SetActive(false); }

    void Play(double from, double to);
    void Play();
    void Stop();

Q_SIGNALS:
    void progressChanged();
    void rangeChanged();

protected:
    void OnDisabled() override;

private:
    void SetProgress(double value);

    double duration = 1.3;
    double progress = 0;
    double from = 0;
    double to = 1;
    Tween tween;
};
