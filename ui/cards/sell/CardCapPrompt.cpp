#include "ui/cards/sell/CardCapPrompt.h"

#include "engine/tasks/CompletionSource.h"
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
    const auto wantsToSell = std::make_shared<bool>(false);
    const auto hasSold = std::make_shared<bool>(false);
    co_await popups.ShowAsync(ConfirmPopupBuilder()
                                  .SetTitle(TITLE)
                                  .SetMessage(MESSAGE)
                                  .AsYesNo(YES_LABEL, [wantsToSell] { *wantsToSell = true; }, NO_LABEL, {})
                                  .Build());
    logger.Info("[CardCapPrompt] closed (goSell=" + TrueOrFalse(*wantsToSell) + ").");
    if (!*wantsToSell)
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
    const Subscription gone = CancellationToken::Of(&view).Register([&hidden] { hidden.TryComplete(); });
    co_await hidden.Task();
}

void CardCapPromptInstaller::InstallBindings(Container& container)
{
    container.Single<CardCapPrompt, PopupFlow, PageFlow, IRestLogger>();
    SellPlayersInstaller::InstallBindings(container);
}
