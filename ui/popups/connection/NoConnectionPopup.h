/*
 * Declares a view of two buttons and two texts, and a presenter that fills it from the model and
 * awaits the model's retry when the player asks for one.
 */
#pragma once

#include "doors/Popups.h"
#include "engine/elements/ButtonElement.h"
#include "engine/elements/TextElement.h"
#include "foundation/screens/PopupViewBase.h"

class NoConnectionPopupView : public PopupViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, retryButton)
    ELEMENT(ButtonElement, exitButton)
    ELEMENT(TextElement, titleText)
    ELEMENT(TextElement, bodyText)
};

class NoConnectionPopupPresenter : public Presenter<NoConnectionPopupView, NoConnectionPopupDataModel>
{
protected:
    void OnInitialize() override;
    void OnOpen() override;

private:
    Task<> HandleRetryAsync(CancellationToken token);
};
