/*
 * Asks whether the player wants to sell cards, opens the selling page and waits until it has gone.
 * The answer is whether a sale was reported meanwhile, through a flag that the page's callback
 * shares with the waiting coroutine.
 */
#include "flows/packs/CardCapPrompt.h"

#include "doors/SellPlayers.h"
#include "engine/container/Wire.h"
#include "foundation/popups/confirm/Ask.h"
#include "foundation/text/TextUtility.h"

namespace {
// The flag is a parameter, so the coroutine's frame keeps it alive. Captures of a coroutine lambda
// would be gone with the lambda.
Task<> Note(std::shared_ptr<bool> hasHappened)
{
    *hasHappened = true;
    co_return;
}
}

Task<bool> CardCapPrompt::ShowAsync()
{
    const auto hasSold = std::make_shared<bool>(false);
    const bool wantsToSell = co_await AskAsync(popups, TITLE, MESSAGE, YES_LABEL, NO_LABEL);
    logger.Info("[CardCapPrompt] closed (goSell=" + TrueOrFalse(wantsToSell) + ").");
    if (!wantsToSell)
        co_return false;
    const auto model = std::make_shared<SellPlayersPageDataModel>([hasSold] { return Note(hasSold); });
    PresenterBase* page = co_await pages.ShowAsync(model);
    if (!page)
    {
        logger.Error(QStringLiteral("[CardCapPrompt] Sell players page unavailable; cannot wait for its close."));
        co_return false;
    }
    co_await PresenterBase::HasGone(page);
    logger.Info("[CardCapPrompt] Left sell players page (sold=" + TrueOrFalse(*hasSold) + ").");
    co_return *hasSold;
}

void CardCapPromptInstaller::InstallBindings(Container& container)
{
    container.Single<CardCapPrompt>(&Wire<CardCapPrompt>).As<ICardCapPrompt>();
}
