#pragma once

#include "foundation/popups/toast/IToastService.h"
#include "server/errors/ErrorCatalog.h"

/// Tells the player what went wrong. The road to the server tells of a missing network by itself.
inline void ShowError(IToastService& toasts, const GameServerError& error)
{
    if (!error.IsNetwork())
        toasts.Show(ErrorCatalog::ToMessage(error), ToastType::Error);
}
