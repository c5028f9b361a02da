#pragma once

#include "foundation/widgets/WidgetBehaviour.h"

/// Lets its target appear with a small growth whenever it is shown. Until it stands there it takes no taps.
class PanelPopIn : public WidgetBehaviour
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double delay MEMBER delay)
    Q_PROPERTY(double duration MEMBER duration)
    Q_PROPERTY(double startScale MEMBER startScale)
    Q_PROPERTY(int ease MEMBER ease)
public:
    explicit PanelPopIn(QQuickItem* parent = nullptr) : WidgetBehaviour(parent) {}

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    struct Rest
    {
        double opacity;
        double scale;
        bool enabled;
    };
    double delay = 0;
    double duration = 0.18;
    double startScale = 0.96;
    int ease = QEasingCurve::OutCubic;
    Rest rest;
    Sequence sequence = Sequence::None();
};
