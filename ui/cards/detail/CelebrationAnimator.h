#pragma once

#include "engine/elements/Element.h"
#include "engine/light/SparkField.h"
#include "engine/motion/Tween.h"

class IPlayerCardDetailCelebrationAnimator
{
public:
    virtual ~IPlayerCardDetailCelebrationAnimator() = default;
    /// Ends with the celebration, also when another one cuts it off. A fired token leads it to its end at once.
    virtual Task<> PlayRankUpAsync(bool isMaxRank, CancellationToken token) = 0;
};

/// The moment in which a man reaches his next level: paper and stars fly, and what has changed leaps.
class PlayerCardDetailCelebrationAnimator : public VisualElement, public IPlayerCardDetailCelebrationAnimator
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(SparkField, rankBurstParticles)
    ELEMENT(QQuickItem, bannerPunchTarget)
    ELEMENT(QQuickItem, progressRankNumberTarget)  // while there are more levels to come
    ELEMENT(QQuickItem, lastLevelRankNumberTarget) // at the top
    ELEMENT(QQuickItem, levelBadgePunchTarget)
    Q_PROPERTY(double levelBadgePunchDelay MEMBER levelBadgePunchDelay)
    Q_PROPERTY(double burstPunchDuration MEMBER burstPunchDuration)
    Q_PROPERTY(int burstPunchVibrato MEMBER burstPunchVibrato)
    Q_PROPERTY(double burstPunchStrength MEMBER burstPunchStrength)
public:
    explicit PlayerCardDetailCelebrationAnimator(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    ~PlayerCardDetailCelebrationAnimator() override { sequence.Kill(); }

    Task<> PlayRankUpAsync(bool isMaxRank, CancellationToken token) override;

Q_SIGNALS:
    void celebrated();

private:
    double levelBadgePunchDelay = 0.2;
    double burstPunchDuration = 0.35;
    int burstPunchVibrato = 8;
    double burstPunchStrength = 0.3;
    Sequence sequence = Sequence::None();
};
