/*
 * Runs a shop tab: loads the shop, has its sections drawn, and reacts to purchases for money.
 * Drawing goes through `sections`, which calls back RenderCurrentAsync; opening, prewarming and
 * changes of the shop all feed into it. If loading fails, the tab empties itself and waits on the
 * retry element before drawing. Store events are subscribed to at each opening, and `validating`
 * remembers which products reached the server phase, so that a later failure can be explained
 * properly.
 */
#include "ui/shop/ShopSectionsTabPresenter.h"

#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/text/TextUtility.h"

ShopSectionsTabPresenter::ShopSectionsTabPresenter(const Services& services)
    : services(services),
      sections(QStringLiteral("Shop sections"), *this, services.logger,
               [this](CancellationToken token) { return RenderCurrentAsync(std::move(token)); }),
      affordabilityBinder(services.affordability, services.wallet)
{
}

void ShopSectionsTabPresenter::OnCreated()
{
    affordabilityBinder.BindRefresh([this] { SectionsView().RefreshAffordability(); });
    // Held in its own member rather than in `whileOpen`, as it is made once here and not at each
    // opening.
    shopChanges = services.shop.Changed.Subscribe([this] { sections.HandleChanged(); });
}

void ShopSectionsTabPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    // Comes before any fetching, so purchase events are heard even while the sections are still
    // loading.
    SubscribeIap();
    TrackShopEntry();
    if (!sections.IsRendered())
    {
        // The first drawing happens in FetchAsync, under a token for this opening. HandleOpened is
        // for sections that have been drawn before.
        Forget(FetchAsync(UntilClosed()));
        return;
    }
    sections.HandleOpened();
    SectionsView().RefreshAffordability();
}

void ShopSectionsTabPresenter::OnClose()
{
    // A receipt noted in this opening must not colour the next one, where a plain store failure of
    // the same product would be shown as a server failure.
    validating.clear();
    PresenterBase::OnClose();
}

SectionElement::CellSetup ShopSectionsTabPresenter::CellSetup() const
{
    // The setup captures this presenter and ends in the derived tab's BindCell, so it must not be
    // called after the presenter is gone.
    return [this](ShopCellPresenterBase& cell) { BindCell(cell); };
}

Task<> ShopSectionsTabPresenter::RenderCurrentAsync(CancellationToken token)
{
    // Asks only for the sections that this tab's view has a place for.
    const ShopSections byCode = services.shop.GetSections(SectionsView().SectionCodes());
    services.logger.Info(QStringLiteral("Shop sections tab render (%1 sections)").arg(byCode.size()));
    co_await SectionsView().RenderSectionsAsync(byCode, CellSetup(), CELLS_PER_FRAME, token);
    // Comes after the awaited rendering, when the cells of all sections are in place.
    SectionsView().RebuildLayout();
}

Task<> ShopSectionsTabPresenter::FetchAsync(CancellationToken token)
{
    // With the shop already loaded there is nothing to fetch, so no loading indicator is
    // requested.
    if (services.shop.IsLoaded())
    {
        co_await sections.RenderFirstAsync(token);
        co_return;
    }
    // Logger and token are taken before the first co_await. The presenter may be destroyed while
    // the coroutine is suspended, and the handlers below must not reach for its members then.
    IRestLogger& logger = services.logger;
    const CancellationToken alive = CancellationToken::Of(this);
    // Lives until the coroutine ends, and so spans both the fetch and the first drawing.
    const LoadingHandle loading = co_await services.loading.ShowAsync();
    logger.Info(QStringLiteral("Shop sections tab fetch start"));
    try
    {
        const bool isLoaded = co_await services.shop.EnsureLoadedAsync(token);
        // The load can return normally although the tab was closed meanwhile; nothing is drawn
        // then.
        if (token.IsCancelled())
            co_return;
        if (isLoaded)
            co_await sections.RenderFirstAsync(token);
        else
        {
            logger.Error(QStringLiteral("Shop sections tab fetch failed"));
            // Forgotten rather than awaited, so this coroutine ends and lets go of the loading
            // handle instead of keeping it while the player decides to retry.
            Forget(WaitForShopAsync(token));
        }
    }
    catch (const Cancelled&)
    {
        logger.Debug(QStringLiteral("Shop sections tab fetch canceled"));
    }
    catch (...)
    {
        logger.Error(std::current_exception(), QStringLiteral("Shop sections tab fetch failed"));
        // Stops here if the presenter is gone, because WaitForShopAsync works on its view.
        alive.ThrowIfCancelled();
        Forget(WaitForShopAsync(token));
    }
}

Task<> ShopSectionsTabPresenter::WaitForShopAsync(CancellationToken token)
{
    // Clears the sections away first, so that no old products stand beside the retry element.
    SectionsView().DeactivateAll();
    co_await SectionsView().retry->UntilFreshAsync(services.facts, {Fact::Shop});
    // The tab may have been closed during the wait, so the token is checked before drawing.
    token.ThrowIfCancelled();
    co_await sections.RenderFirstAsync(token);
}

Task<> ShopSectionsTabPresenter::PrewarmAsync(CancellationToken token)
{
    IRestLogger& logger = services.logger;
    const CancellationToken alive = CancellationToken::Of(this);
    // Cells are made even when there is no shop data yet; that part of the work does not depend on
    // the products.
    co_await SectionsView().PrewarmAsync(CellSetup(), CELLS_PER_FRAME, token);
    if (!services.shop.IsLoaded())
    {
        logger.Debug(QStringLiteral("[Prewarm] Shop data not loaded; sections will build on first open."));
        co_return;
    }
    try
    {
        co_await sections.RenderFirstAsync(token);
        logger.Info(QStringLiteral("[Prewarm] Shop sections pre-built."));
    }
    catch (const Cancelled&)
    {
        // Tells two cancellations apart: if the presenter itself is gone the exception goes on to
        // the caller, otherwise it is logged and prewarming simply ends.
        alive.ThrowIfCancelled();
        logger.Debug(QStringLiteral("[Prewarm] Shop sections pre-build canceled."));
    }
    catch (...)
    {
        // A failure stays here, since prewarming is optional: OnOpen fetches again if the sections
        // are not rendered.
        logger.Warn(std::current_exception(),
                    QStringLiteral("[Prewarm] Shop sections pre-build failed; the tab will build on first open."));
    }
}

void ShopSectionsTabPresenter::TrackShopEntry()
{
    // Sent at each opening. Derived tabs change the middle values through the two virtual methods;
    // without overrides they are "Shop" and "Direct".
    services.reporter.Track(AnalyticsEventBuilder("shop_entry", AnalyticsCategory::Progression)
                                .With("progression01", "Shop")
                                .With("progression02", ShopEntryTabName())
                                .With("progression03", ShopEntryPoint())
                                .With("status", "start")
                                .Build());
}

// Purchases for money

void ShopSectionsTabPresenter::SubscribeIap()
{
    if (!services.iap)
        return;
    whileOpen += services.iap->ReceiptValidating().Subscribe(
        [this](const ReceiptValidatingEventArgs& args) { OnReceiptValidating(args); });
    whileOpen += services.iap->PurchaseSucceeded().Subscribe(
        [this](const PurchaseSucceededEventArgs& args) { OnPurchaseSucceeded(args); });
    if (services.failures)
        whileOpen +=
            services.failures->TellBy([this](const PurchaseFailedEventArgs& args) { return OnPurchaseFailed(args); });
}

void ShopSectionsTabPresenter::OnReceiptValidating(const ReceiptValidatingEventArgs& args)
{
    services.logger.Info("IAP receipt validating; server phase started (product=" + args.ProductId + ")");
    // From here on a failure counts as the server's, not the store's; OnPurchaseFailed reads this
    // mark.
    validating.insert(args.ProductId);
}

bool ShopSectionsTabPresenter::OnPurchaseFailed(const PurchaseFailedEventArgs& args)
{
    const QString& id = args.ProductId;
    // Erased before the cases are told apart, so the mark goes away whichever one applies. For
    // example, a product marked by OnReceiptValidating gets the server popup on an ordinary
    // failure, and an unmarked one gets a store toast.
    const bool wasValidating = validating.erase(id) > 0;
    // Checked first, and only logged: a leftover from earlier is not something the player has just
    // tried to buy.
    if (args.Recovered)
        services.logger.Warn("IAP leftover recovery did not complete (product=" + id +
                             "); it stays owned for the next launch");
    else if (args.Indeterminate)
    {
        services.logger.Warn("IAP purchase unconfirmed; the reconcile sweep will settle it (product=" + id + ")");
        services.toasts.Show(PENDING_TOAST, ToastType::Info);
    }
    else if (wasValidating)
    {
        services.logger.Error("IAP server validation failed (product=" + id + ")");
        services.audio.PlaySfx(services.sounds.Fail());
        ShowInfoPopup(SERVER_FAIL_TITLE, SERVER_FAIL_BODY, false);
    }
    else
    {
        services.logger.Info(QStringLiteral("IAP store purchase failed/canceled (product=%1, userCancelled=%2)")
                                 .arg(id, TrueOrFalse(args.UserCancelled)));
        services.toasts.Show(args.UserCancelled ? STORE_CANCELED_TOAST : STORE_FAIL_TOAST, ToastType::Error);
    }
    // The same answer in all cases, also for a recovery that showed the player nothing.
    return true;
}

void ShopSectionsTabPresenter::OnPurchaseSucceeded(const PurchaseSucceededEventArgs& args)
{
    validating.erase(args.ProductId);
    services.logger.Info(
        QStringLiteral("IAP purchase succeeded; server confirmed (product=%1, recovered=%2, granted=%3 %4)")
            .arg(args.ProductId, TrueOrFalse(args.Recovered), QString::number(args.GrantedAmount),
                 args.GrantedCurrency));
    const Facts delivered{Fact::Wallet, Fact::Shop};
    if (args.Recovered)
    {
        // A recovered purchase only has wallet and shop refreshed; sound, popup and gain effect
        // are left out.
        services.facts.Outdate(delivered);
        return;
    }
    // Whoever waits for this purchase plays its sound and asks for the new balances himself.
    const bool isAwaited = services.purchaser.IsAwaitingIap(args.ProductId);
    if (!isAwaited)
        services.audio.PlaySfx(services.sounds.Purchase());
    ShowInfoPopup(SUCCESS_TITLE, SUCCESS_BODY, true);

    const ShopProductPointer product = FindProductBySku(args.ProductId);
    // What the server granted comes first, and the product's own reward fills the gaps. With a
    // granted amount of 0 and a product reward of 500, 500 is shown. If neither source gives a
    // currency and a positive amount, the effect is skipped.
    const QString currency = !args.GrantedCurrency.isEmpty() ? args.GrantedCurrency
                             : product                       ? product->RewardCurrency
                                                             : QString();
    const qint64 amount = args.GrantedAmount > 0 ? args.GrantedAmount : product ? product->TotalReward() : 0;
    const bool isShown = amount > 0 && !currency.isEmpty();
    // The order matters: the hold begins before the wallet is marked outdated, and as a local it
    // is released only after Play has been called.
    const BalanceHold hold = isShown ? services.gains.BeginHold(currency) : BalanceHold();
    if (!isAwaited)
        services.facts.Outdate(delivered);
    if (isShown)
        services.gains.Play(currency, amount, SectionsView().FindProduct(args.ProductId));
}

void ShopSectionsTabPresenter::ShowInfoPopup(const QString& title, const QString& body, bool blur)
{
    // Not awaited, so the caller goes on with its bookkeeping while the popup is open.
    Forget(services.popups.ShowAsync(
        ConfirmPopupBuilder().SetTitle(title).SetMessage(body).AsInfo(OK_LABEL, {}).WithBlur(blur).Build()));
}

ShopProductPointer ShopSectionsTabPresenter::FindProductBySku(const QString& sku) const
{
    // Searches the whole shop, not just this tab's sections, so a purchase begun elsewhere still
    // finds its reward. The first match wins; null means that the shop does not list the product
    // now.
    for (const auto& [section, products] : services.shop.Current())
        for (const ShopProductPointer& product : products)
            if (product->Sku == sku)
                return product;
    return nullptr;
}
