#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/ImageElement.h"
#include "engine/elements/TextElement.h"
#include "engine/motion/Tween.h"
#include "flows/paying/ICurrencyGainEffect.h"
#include "foundation/time/DueMoment.h"
#include "services/currency/Currency.h"

/// One currency in the header: its icon and a balance that counts to each new value.
class CurrencySectionView : public ButtonElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString key MEMBER key REQUIRED)
    ELEMENT(ImageElement, icon)
    ELEMENT(TextElement, valueText)
    Q_PROPERTY(TextElement* maxText MEMBER maxText)
    Q_PROPERTY(double countDuration MEMBER countDuration)
public:
    explicit CurrencySectionView(QQuickItem* parent = nullptr) : ButtonElement(parent) {}
    ~CurrencySectionView() override { valueTween.Kill(); }

    void SetDefinition(const CurrencyDefinition& value) { definition = value; }
    const CurrencyDefinition& Definition() const { return definition; }
    QString Key() const { return key; }
    qint64 DisplayedValue() const { return displayedValue; }

    virtual void Apply(const CurrencyAmount& amount);
    /// Counts even during a hold.
    void AnimateGainStep(qint64 target, double duration, Ease ease);
    /// New values wait while somebody holds the balance. Afterwards the last one told is shown, whatever has counted.
    BalanceHold Hold();
    bool IsHeld() const { return holds > 0; }

private:
    void ApplyValue(qint64 target);
    void EndHold();
    void TweenTo(qint64 target, double duration, Ease ease);
    void ShowValue(qint64 value);

    QString key;
    CurrencyDefinition definition;
    TextElement* maxText = nullptr;
    double countDuration = 0.4;
    qint64 displayedValue = 0;
    bool hasValue = false;
    Tween valueTween;
    std::optional<qint64> told;
    int holds = 0;
};

/// Also counts down to the next point.
class RegenCurrencySectionView : public CurrencySectionView
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(VisualElement, timerContainer)
    ELEMENT(TextElement, timerText)
    Q_PROPERTY(bool hideTimerWhenFull MEMBER hideTimerWhenFull)
    Q_PROPERTY(QString fullText MEMBER fullText)
public:
    explicit RegenCurrencySectionView(QQuickItem* parent = nullptr) : CurrencySectionView(parent) {}

    /// When a point falls due, and again after a while if the server has not granted it.
    Event<> RegenElapsed;

    void Apply(const CurrencyAmount& amount) override;
    void Tick() { UpdateTimer(); }

private:
    std::optional<qint64> SecondsToNext() const;
    void UpdateTimer();

    bool hideTimerWhenFull = false;
    QString fullText = QStringLiteral("FULL");
    CurrencyAmount last;
    DueMoment nextPoint;
};
