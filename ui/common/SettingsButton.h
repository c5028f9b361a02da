#pragma once

#include "engine/elements/ButtonElement.h"
#include "foundation/header/HeaderState.h"
#include "foundation/screens/PopupFlow.h"

/// The one settings button, shown where a page asks for it. Whoever puts it on the screen binds it once.
class SettingsButton : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, button)
public:
    explicit SettingsButton(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    void Bind(PopupFlow& popupFlow, IRestLogger& logger, ISettingsButtonVisibility& visibility);

private:
    Subscriptions links;
};
