#pragma once

#include "engine/elements/TextElement.h"
#include "foundation/widgets/WidgetBehaviour.h"

/// Counts its label up or down to each new number, with a nudge and a colour that says which way it went.
class NumberTicker : public WidgetBehaviour
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, label)
    Q_PROPERTY(bool usePlusPrefix MEMBER usePlusPrefix)
    Q_PROPERTY(double countDuration MEMBER countDuration)
    Q_PROPERTY(double punchScale MEMBER punchScale)
    Q_PROPERTY(double punchDuration MEMBER punchDuration)
    Q_PROPERTY(QColor increaseColor MEMBER increaseColor)
    Q_PROPERTY(QColor decreaseColor MEMBER decreaseColor)
    Q_PROPERTY(double tintInDuration MEMBER tintInDuration)
    Q_PROPERTY(double tintHoldDuration MEMBER tintHoldDuration)
    Q_PROPERTY(double tintOutDuration MEMBER tintOutDuration)
public:
    explicit NumberTicker(QQuickItem* parent = nullptr) : WidgetBehaviour(parent) {}
    ~NumberTicker() override { punch.Kill(); }

    /// The first number is there at once.
    void Set(int value);
    void SetImmediate(int value);

protected:
    void OnCreated() override { Capture(); }
    void OnDisabled() override;

private:
    void Capture();
    void Calm();
    void Show(int value);

    bool usePlusPrefix = false;
    double countDuration = 0.4;
    double punchScale = 0.08;
    double punchDuration = 0.25;
    QColor increaseColor = QColor::fromRgbF(0.35f, 0.9f, 0.45f);
    QColor decreaseColor = QColor::fromRgbF(0.95f, 0.42f, 0.42f);
    double tintInDuration = 0.12;
    double tintHoldDuration = 0.3;
    double tintOutDuration = 0.35;
    std::optional<QColor> rest; // its colour between changes
    std::optional<int> current;
    Tween count;
    Tween punch;
    Sequence tint = Sequence::None();
};
