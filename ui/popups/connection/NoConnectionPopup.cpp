/*
 * Fills the popup from its model and runs the model's retry as a coroutine, with the retry button
 * disabled while the attempt lasts. A failed attempt enables the button again only if the showing
 * that started it is still open.
 */
#include "ui/popups/connection/NoConnectionPopup.h"

#include "foundation/screens/UIFactory.h"

const DeclaredScreen<NoConnectionPopupPresenter> declared;

void NoConnectionPopupPresenter::OnInitialize()
{
    GetView().titleText->SetText(Model().Title);
    GetView().bodyText->SetText(Model().Body);
    GetView().retryButton->SetInteractable(true);
}

void NoConnectionPopupPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    whileOpen += GetView().retryButton->Clicked.Subscribe([this] { Forget(HandleRetryAsync(UntilClosed())); });
    whileOpen += GetView().exitButton->Clicked.Subscribe([this] {
        if (Model().OnExit)
            Model().OnExit();
    });
}

Task<> NoConnectionPopupPresenter::HandleRetryAsync(CancellationToken token)
{
    GetView().retryButton->SetInteractable(false);
    // The copy lives in the coroutine frame, so the callable and its captures outlast the await
    // even if the model changes meanwhile.
    const auto retry = Model().OnRetryAsync;
    if (!retry)
        co_return;
    // Kept so that the button is enabled again before the exception goes on.
    std::exception_ptr error;
    bool isBack = false;
    try
    {
        isBack = co_await retry();
    }
    catch (...)
    {
        error = std::current_exception();
    }
    // The answer can come when the popup is closed already, or open again for somebody else.
    if (!isBack && !token.IsCancelled())
        GetView().retryButton->SetInteractable(true);
    if (error)
        std::rethrow_exception(error);
}
