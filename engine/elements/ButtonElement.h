#pragma once

#include "engine/elements/Element.h"

/// Something to tap. It is tapped where the finger leaves it, unless a list took the finger away to scroll.
class ButtonElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool interactable READ IsInteractable WRITE SetInteractable NOTIFY interactableChanged)
    Q_PROPERTY(bool pressed READ IsPressed NOTIFY pressedChanged)
    Q_PROPERTY(QString sound MEMBER sound)
public:
    explicit ButtonElement(QQuickItem* parent = nullptr);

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

    QString sound;
    bool interactable = true;
    bool pressed = false;
};
