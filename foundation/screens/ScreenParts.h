#pragma once

#include "engine/elements/Element.h"
#include "engine/motion/Tween.h"

/// Put into a button, it makes a tap close the screen that the button stands on.
class ClosePresenterOnClick : public QQuickItem
{
    Q_OBJECT
    QML_ELEMENT
protected:
    void componentComplete() override;

private:
    void Close();
    Subscription click;
};

/// Lets its target glow up again and again while it is active and on the screen.
class CanvasGroupPulse : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* target MEMBER target REQUIRED)
    Q_PROPERTY(double fromAlpha MEMBER fromAlpha)
    Q_PROPERTY(double toAlpha MEMBER toAlpha)
    Q_PROPERTY(double duration MEMBER duration)
    Q_PROPERTY(int ease MEMBER ease)
public:
    explicit CanvasGroupPulse(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    ~CanvasGroupPulse() override { tween.Kill(); }

protected:
    void OnCreated() override { Play(); }
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    void Play();

    QPointer<QQuickItem> target;
    double fromAlpha = 0.2;
    double toAlpha = 1;
    double duration = 0.8;
    int ease = QEasingCurve::InOutSine;
    Tween tween;
};
