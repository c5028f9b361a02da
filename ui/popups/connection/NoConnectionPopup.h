#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/TextElement.h"
#include "foundation/screens/PopupViewBase.h"
#include "foundation/screens/PresenterBase.h"

/// Stands in the way until a connection is back. Who opens it says what retrying means, and closes it.
class NoConnectionPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/NoConnection";
    NoConnectionPopupDataModel() : DataModelBase(ADDRESS) {}
    /// True when the connection is back.
    std::function<Task<bool>()> OnRetryAsync;
    std::function<void()> OnExit;
};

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
