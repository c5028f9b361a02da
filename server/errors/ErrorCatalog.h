#pragma once

#include "foundation/popups/toast/IToastService.h"
#include "server/errors/Result.h"

/// The sentence that a player reads for an error: by its key, else by its code, else a general one.
class ErrorCatalog
{
public:
    static inline const QString Generic = QStringLiteral("خطایی رخ داد. لطفا دوباره تلاش کنید.");
    static QString ToMessage(const GameServerError& error);
};

/// Shows a network error once, from inside the call, so that no screen needs to.
class NetworkErrorToaster : public INetworkErrorNotifier
{
public:
    explicit NetworkErrorToaster(IToastService& toast) : toast(toast) {}
    void Notify(const GameServerError& error) override { toast.Show(ErrorCatalog::ToMessage(error), ToastType::Error); }

private:
    IToastService& toast;
};
