#pragma once

#include "engine/light/SparkField.h"
#include "foundation/widgets/WidgetBehaviour.h"

/// Celebrates on the page of a result for as long as it is active: the word slams down, lights sweep over the stadium
/// and paper rains. It leaves everything as it would stand without it.
class WinCelebrationAnimator : public WidgetBehaviour
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(QQuickItem, splash)
    ELEMENT(QQuickItem, score)
    ELEMENT(QQuickItem, matchReward)
    ELEMENT(QQuickItem, flash)
    ELEMENT(QQuickItem, rays)
    ELEMENT(QQuickItem, leftBeam)
    ELEMENT(QQuickItem, rightBeam)
    ELEMENT(SparkField, opener)
    Q_PROPERTY(double shineProgress READ ShineProgress NOTIFY shineMoved)
    Q_PROPERTY(double ambientRate READ AmbientRate NOTIFY ambientRateChanged) // how much paper falls, 1 at first
public:
    explicit WinCelebrationAnimator(QQuickItem* parent = nullptr) : WidgetBehaviour(parent) {}
    ~WinCelebrationAnimator() override { KillTweens(); }

    /// Where the gleam is on the word: 0 at one end, 1 at the other.
    double ShineProgress() const { return shineProgress; }
    double AmbientRate() const { return ambientRate; }

Q_SIGNALS:
    void shineMoved();
    void ambientRateChanged();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void KillTweens();
    void SetShine(double value);
    void SetAmbientRate(double value);
    void StartSway();

    double shineProgress = -1;
    double ambientRate = 1;
    Sequence opening = Sequence::None();
    Sequence gleam = Sequence::None();
    Tween thinning;
    std::vector<Tween> sway;
};
