/*
 * Picks the picture by `IsOn` whenever `onChanged` comes, and once on creation, when nothing has
 * changed yet.
 */
#pragma once

#include "engine/elements/ImageElement.h"
#include "engine/elements/InputElements.h"

/// A toggle that shows one of two pictures.
class SpriteToggle : public ToggleElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ImageElement, image)
    Q_PROPERTY(QString onSprite MEMBER onSprite)
    Q_PROPERTY(QString offSprite MEMBER offSprite)
public:
    explicit SpriteToggle(QQuickItem* parent = nullptr) : ToggleElement(parent)
    {
        connect(this, &ToggleElement::onChanged, this, &SpriteToggle::Show);
    }

    /// Also hears a notification that changes nothing.
    Event<bool>& ValueChanged = Changed;
    void SetIsOn(bool value, bool notify)
    {
        // Set before the notification, so a listener that asks `IsOn` finds the new value.
        SetOnSilently(value);
        if (notify)
            Notify();
    }

protected:
    void OnCreated() override { Show(); }

private:
    void Show() { image->SetSource(IsOn() ? onSprite : offSprite); }

    QString onSprite;
    QString offSprite;
};
