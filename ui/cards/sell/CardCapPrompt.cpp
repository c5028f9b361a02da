/*
 * Asks whether he wants to sell, opens the selling page, and waits until that page is gone. The
 * answer is whether the page reported a sale, not whether he agreed to go there. The page reports
 * through a callback that sets a shared flag, which is read after the wait.
 */
#include "ui/cards/sell/CardCapPrompt.h"

#include "engine/tasks/CompletionSource.h"
#include "foundation/popups/confirm/Ask.h"
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/text/TextUtility.h"
#include "ui/cards/sell/SellPlayersPage.h"

namespace {
Task<> Note(std::shared_ptr<bool> hasHappened)
{
    *hasHappened = true;
    co_return;
}
}

Task<bool> CardCapPrompt::ShowAsync()
{
    // Shared with the callback in the page's model, which may live longer than this call.
    const auto hasSold = std::make_shared<bool>(false);
    const bool wantsToSell = co_await AskAsync(popups, TITLE, MESSAGE, YES_LABEL, NO_LABEL);
    logger.Info("[CardCapPrompt] closed (goSell=" + TrueOrFalse(wantsToSell) + ").");
    if (!wantsToSell)
        co_return false;
    const auto model = std::make_shared<SellPlayersPageDataModel>([hasSold] { return Note(hasSold); });
    PresenterBase* page = co_await pages.ShowAsync(model);
    if (!page || !page->View())
    {
        logger.Error(QStringLiteral("[CardCapPrompt] Sell players page unavailable; cannot wait for its close."));
        co_return false;
    }
    co_await WaitForCloseAsync(*page->View());
    logger.Info("[CardCapPrompt] Left sell players page (sold=" + TrueOrFalse(*hasSold) + ").");
    co_return *hasSold;
}

Task<> CardCapPrompt::WaitForCloseAsync(ViewBase& view)
{
    CompletionSource<> hidden;
    const Subscription once = view.Hidden.Subscribe([&hidden] { hidden.TryComplete(); });
    // A view can also go away without being hidden; then this ends the wait. Whichever comes
    // second finds the task complete, hence TryComplete. Both subscriptions refer to hidden and
    // are declared after it, so they are destroyed first.
    const Subscription gone = CancellationToken::Of(&view).Register([&hidden] { hidden.TryComplete(); });
    co_await hidden.Task();
}

void CardCapPromptInstaller::InstallBindings(Container& container)
{
    container.Single<CardCapPrompt, PopupFlow, PageFlow, IRestLogger>();
}
