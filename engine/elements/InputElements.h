#pragma once

#include "engine/elements/ButtonElement.h"

/// A field that the player types into. The look holds the text input itself and keeps `text` in step.
class InputElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString text READ Text WRITE SetText NOTIFY textChanged)
    Q_PROPERTY(QString placeholder READ Placeholder WRITE SetPlaceholder NOTIFY placeholderChanged)
    Q_PROPERTY(int maximumLength READ MaximumLength WRITE SetMaximumLength NOTIFY maximumLengthChanged)
    Q_PROPERTY(bool interactable READ IsInteractable WRITE SetInteractable NOTIFY interactableChanged)
    Q_PROPERTY(QQuickItem* editor MEMBER editor)
public:
    explicit InputElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    Event<const QString&> Changed;
    Event<> Submitted;

    QString Text() const { return text; }
    void SetText(const QString& value);
    QString Placeholder() const { return placeholder; }
    void SetPlaceholder(const QString& value);
    int MaximumLength() const { return maximumLength; }
    void SetMaximumLength(int value);
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool value);
    void Focus();

    Q_INVOKABLE void submit() { Submitted.Raise(); }

Q_SIGNALS:
    void textChanged();
    void placeholderChanged();
    void maximumLengthChanged();
    void interactableChanged();

private:
    QString text;
    QString placeholder;
    int maximumLength = 32767;
    bool interactable = true;
    QPointer<QQuickItem> editor;
};

/// On or off, turned by a tap.
class ToggleElement : public ButtonElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool on READ IsOn WRITE SetOnSilently NOTIFY onChanged)
public:
    explicit ToggleElement(QQuickItem* parent = nullptr);

    /// Only after a change, by whomever.
    Event<bool> Changed;
    /// Hears of the changes of every toggle. What they sound like lives on it.
    static inline Event<bool> AnyChanged;

    bool IsOn() const { return on; }
    void SetOn(bool value);
    /// Shows a state that was there already.
    void SetOnSilently(bool value);

Q_SIGNALS:
    void onChanged();

protected:
    void Notify();

private:
    bool on = false;
    Subscription clicked;
};

/// A value between 0 and 1, moved by a finger. In a mirrored layout it grows to the left.
class SliderElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double value READ Value WRITE SetValueSilently NOTIFY valueChanged)
    Q_PROPERTY(bool mirrored MEMBER mirrored NOTIFY valueChanged)
public:
    explicit SliderElement(QQuickItem* parent = nullptr);

    Event<double> Changed;

    double Value() const { return value; }
    void SetValue(double wanted);
    void SetValueSilently(double wanted);

Q_SIGNALS:
    void valueChanged();

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;

private:
    double value = 0;
    bool mirrored = true;
};
