/*
 * Pairs a view of a message and a countdown with a presenter whose Refresh fills both, once at
 * initialization and then on each frame while open.
 */
#pragma once

#include "doors/Maintenance.h"
#include "engine/elements/TextElement.h"
#include "foundation/screens/PopupViewBase.h"

class MaintenancePopupView : public PopupViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, messageText)
    ELEMENT(TextElement, countdownText)
    ELEMENT(VisualElement, countdownContainer)
public:
    /// Without a text the countdown goes.
    void SetCountdown(const QString& text);
};

class MaintenancePopupPresenter : public Presenter<MaintenancePopupView, MaintenancePopupDataModel>
{
protected:
    // Fills the texts before the first frame update arrives.
    void OnInitialize() override { Refresh(); }
    void OnOpen() override;

private:
    void Refresh();
};
