#pragma once

#include "engine/elements/Element.h"

/// Something to tap. It is tapped where the finger leaves it, unless a list took the finger away to scroll. A small one
/// can be touched around it as well, as far as a thumb needs; between two the nearer one is meant.
class ButtonElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool interactable READ IsInteractable WRITE SetInteractable NOTIFY interactableChanged)
    Q_PROPERTY(bool pressed READ IsPressed NOTIFY pressedChanged)
    Q_PROPERTY(QString sound MEMBER sound)
public:
    static constexpr double leastTouch = 220; // units in both directions: 44 points on a phone 360 wide

    explicit ButtonElement(QQuickItem* parent = nullptr);
    bool contains(const QPointF& point) const override;

    Event<> Clicked;
    Event<> Pressed;
    Event<> Released;
    /// Hears of every tap on any button before the button's own listeners do. The game's click sound lives on it.
    static inline Event<const ButtonElement&> AnyClicked;

    /// The name of the sound that the template wants to hear; empty for the ordinary click, "none" for silence.
    QString Sound() const { return sound; }
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool value);
    bool IsPressed() const { return pressed; }
    /// As a tap does.
    void Click();

Q_SIGNALS:
    void interactableChanged();
    void pressedChanged();
    void tapped();

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseUngrabEvent() override { SetPressed(false); }

private:
    void SetPressed(bool value);
    /// A touch beside this button that another one is nearer to.
    bool IsForAnother(QPointF point) const;

    QString sound;
    bool interactable = true;
    bool pressed = false;
};
