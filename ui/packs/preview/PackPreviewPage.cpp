/*
 * Runs the page of one pack, either owned and waiting to be opened or a shop product still to be
 * acquired. A purchase goes through the purchaser into BuyAsync, which refreshes the product and
 * on success opens it or goes back. An owned pack is first prepared by the launcher, then torn by
 * the view, and shown when the tear is complete; preparedPackOpen carries the result between these
 * steps. OnInitialize has to run before OnOpen, because it sets the product and the picture load
 * that the later steps read.
 */
#include "ui/packs/preview/PackPreviewPage.h"

#include "engine/tasks/Combine.h"

const DeclaredScreen<PackPreviewPagePresenter> declared;

void PackPreviewPagePresenter::OnCreated()
{
    GetView().tearAnimator->Inject(services.audio, services.sounds);
}

void PackPreviewPagePresenter::OnInitialize()
{
    PackPreviewPageView& view = GetView();
    // An owned pack binds no price below, so a binding left from an earlier product has to go
    // here.
    prices.Clear();
    product = Model().Product;
    // Generic, because an inventory entry and a shop product are different types with the same
    // field names. It also keeps the picture's load task, which PrepareOwnedPackAsync waits for.
    const auto show = [&](const auto& pack) {
        view.SetPackName(pack.TitleKey);
        view.SetDescription(QStringLiteral("این یک بسته ویژه است."));
        packImageLoad = view.SetImage(pack.ImageUrl);
        view.ApplyTint(services.colors.Resolve(pack.Colors ? pack.Colors->Preview : QString()));
    };
    if (Model().IsOwned())
    {
        show(*Model().OwnedPack);
        view.ShowOwnedMessage();
    }
    else
    {
        show(*product);
        BindPurchaseAffordability();
    }
    SetUsable(true);
}

void PackPreviewPagePresenter::BindPurchaseAffordability()
{
    const qint64 price = product->Price.value_or(0);
    // This runs again after a purchase, when the price may have changed. The old binding goes
    // first, so that it cannot go on judging the button by the old price.
    prices.Clear();
    GetView().ApplyPurchase(*product, services.affordability.CanAfford(CurrencyKey::Coin, price));
    prices.Bind(CurrencyKey::Coin, price, [this](bool canAfford) { GetView().SetCoinAffordable(canAfford); });
}

void PackPreviewPagePresenter::SetUsable(bool value)
{
    // The pack itself takes taps only when it is owned; a shop product is got through its offer
    // button.
    GetView().SetIconInteractable(value && Model().IsOwned());
    GetView().SetBackInteractable(value);
}

void PackPreviewPagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    PackPreviewPageView& view = GetView();
    // A pack prepared during an earlier opening of the page must not be shown by a tear in this
    // one.
    preparedPackOpen = nullptr;
    view.PutPackBack();
    SetUsable(true);

    const CancellationToken open = UntilClosed();
    ShopProductPurchaser& purchaser = services.purchaser;
    // The product is read through this at the moment of the click, so a purchase uses the one that
    // BuyAsync last refreshed. The token is copied, and belongs to this opening of the page.
    whileOpen += view.CoinClicked.Subscribe([=, this, &purchaser] {
        Forget(BuyAsync(purchaser.BuyWithCoinsAsync(product, QStringLiteral("این بسته"), open, true), open));
    });
    whileOpen += view.MoneyClicked.Subscribe(
        [=, this, &purchaser] { Forget(BuyAsync(purchaser.BuyWithMoneyAsync(product, open), open)); });
    whileOpen += view.AdClicked.Subscribe(
        [=, this, &purchaser] { Forget(BuyAsync(purchaser.ClaimViaAdAsync(product, open), open)); });
    whileOpen += view.FreeClicked.Subscribe(
        [=, this, &purchaser] { Forget(BuyAsync(purchaser.ClaimFreeAsync(product, open), open)); });
    whileOpen += view.BackClicked.Subscribe([this] { services.pages.GoBack(); });
    // A popup on top takes the key first. Otherwise the key obeys the same lock as the back
    // button, so it cannot leave the page while a pack is being opened.
    whileOpen += services.backKey.Pressed.Subscribe([this] {
        if (!services.popups.TryCloseActive() && GetView().backButton->IsInteractable())
            services.pages.GoBack();
    });
    whileOpen += view.InfoClicked.Subscribe([this] { Forget(ShowInfoAsync()); });
    whileOpen += view.PackTapped.Subscribe([=, this] {
        if (Model().IsOwned())
            Forget(OpenOwnedPackAsync(open));
    });
    whileOpen += view.TearCompleted.Subscribe([=, this] { Forget(ShowPreparedPackAsync(open)); });

    services.currencies.Set({CurrencyCatalog::KeyString(CurrencyKey::Coin)});
    view.PlayBackgroundBlur();
    Forget(services.audio.StopMusicAsync(MUSIC_FADE_OUT_SECONDS, open));
    Forget(services.audio.PlayAmbienceAsync(services.sounds.PackCardFloatingLoop(), AMBIENCE_FADE_SECONDS, open));
    // Kept, because PrepareOwnedPackAsync gives this load a little time to end before the tear.
    packOpeningPrewarm = PrewarmPackOpeningAsync(open);
}

void PackPreviewPagePresenter::OnClose()
{
    // Takes no token, unlike the calls in OnOpen: the fade has to go on after the page has closed.
    Forget(services.audio.StopAmbienceAsync(AMBIENCE_FADE_SECONDS));
    PresenterBase::OnClose();
}

Task<> PackPreviewPagePresenter::BuyAsync(Task<PurchaseOutcome> purchase, CancellationToken token)
{
    // The member may be replaced while the purchase runs and is replaced below. What was bought
    // decides what is opened, not its refreshed state.
    const ShopProductPointer wanted = product;
    const PurchaseOutcome outcome = co_await purchase;
    token.ThrowIfCancelled();
    const bool isDone = outcome.Kind == PurchaseResultKind::Success;
    // Progress passes this point too: the offer is refreshed, but nothing is opened yet.
    if (!isDone && outcome.Kind != PurchaseResultKind::Progress)
        co_return; // The purchaser has said why.
    // If the shop no longer lists the product, the last known one stays on the page.
    if (const ShopProductPointer fresh = services.shop.FindByCode(wanted->Code))
    {
        product = fresh;
        BindPurchaseAffordability();
    }
    if (!isDone)
        co_return;
    if (wanted->Action == ShopProduct::GRANT_BUNDLE_ACTION)
        services.pages.GoBack();
    else
        co_await services.launcher.OpenAsync(wanted, token);
}

Task<> PackPreviewPagePresenter::PrewarmPackOpeningAsync(CancellationToken token)
{
    // The presenter may be gone when the wait ends. This token is checked in the handlers before
    // any member is used, the logger included.
    const CancellationToken alive = CancellationToken::Of(this);
    const QString page = QString::fromLatin1(services.opening.IsWalkout() ? PackWalkoutPageDataModel::ADDRESS
                                                                          : PackOpeningPageDataModel::ADDRESS);
    try
    {
        co_await services.pages.PrewarmAsync(page, token);
    }
    catch (const Cancelled&)
    {
        alive.ThrowIfCancelled();
        services.logger.Debug(QStringLiteral("[PackPreview] pack opening prewarm canceled"));
    }
    catch (...)
    {
        alive.ThrowIfCancelled();
        services.logger.Warn(std::current_exception(), QStringLiteral("[PackPreview] pack opening prewarm failed; the "
                                                                      "page will load on demand"));
    }
}

Task<> PackPreviewPagePresenter::OpenOwnedPackAsync(CancellationToken token)
{
    const CancellationToken alive = CancellationToken::Of(this);
    const QString code = Model().OwnedPack->PackCode;
    // Stops a second tap and the way back while the pack is being opened. Failures below lift the
    // lock; after a cancellation the next OnOpen does.
    SetUsable(false);
    try
    {
        co_await PrepareOwnedPackAsync(code, token);
    }
    catch (const Cancelled&)
    {
        alive.ThrowIfCancelled();
        services.logger.Debug(QStringLiteral("[PackPreview] owned pack open canceled"));
        co_return;
    }
    catch (...)
    {
        alive.ThrowIfCancelled();
        services.logger.Error(std::current_exception(), QStringLiteral("[PackPreview] owned pack open failed"));
        SetUsable(true);
        co_return;
    }
    // A null result is no exception, so it is handled here. If the pack has left the inventory
    // there is nothing to try again, and the page goes back. A walkout is shown at once without a
    // tear; any other pack is torn first, and TearCompleted shows it.
    if (!preparedPackOpen)
    {
        services.logger.Error("[PackPreview] owned pack open returned nothing (code=" + code + ")");
        SetUsable(true);
        if (!IsStillOwned(code))
            services.pages.GoBack(); // It was opened, but its card could not be shown.
    }
    else if (std::dynamic_pointer_cast<PackWalkoutPageDataModel>(preparedPackOpen))
        co_await ShowPreparedPackAsync(token);
    else
        GetView().PlayTear();
}

bool PackPreviewPagePresenter::IsStillOwned(const QString& code) const
{
    const PackInventory& owned = services.packs.GetCachedInventory();
    return std::ranges::find(owned, code, &PackInventoryEntry::PackCode) != owned.end();
}

Task<> PackPreviewPagePresenter::PrepareOwnedPackAsync(QString code, CancellationToken token)
{
    LoadingHandle overlay = co_await services.loading.ShowAsync();
    const DataModelPointer prepared = co_await services.launcher.PrepareAsync(code, &overlay, token);
    // Checked before the result is stored, so a page closed in the meantime keeps nothing from it.
    token.ThrowIfCancelled();
    preparedPackOpen = prepared;
    if (!prepared)
        co_return;
    // Both are waited for, but decide nothing any more.
    const Task<> picture = *packImageLoad, page = *packOpeningPrewarm;
    (void)co_await EndsWithin(picture, PICTURE_PATIENCE_SECONDS);
    (void)co_await EndsWithin(page, PICTURE_PATIENCE_SECONDS);
    // The two waits follow each other with 3 seconds of patience each, so up to 6 seconds may have
    // passed and the page may have closed.
    token.ThrowIfCancelled();
}

Task<> PackPreviewPagePresenter::ShowPreparedPackAsync(CancellationToken token)
{
    if (Model().IsOwned() && preparedPackOpen)
        co_await services.launcher.ShowAsync(preparedPackOpen, token);
}

Task<> PackPreviewPagePresenter::ShowInfoAsync()
{
    // The product is null for an owned pack, so ownership has to be asked before either is read.
    const QString code = Model().IsOwned() ? Model().OwnedPack->PackCode : product->Code;
    const QString name = Model().IsOwned() ? Model().OwnedPack->TitleKey : product->TitleKey;
    services.logger.Info("[PackPreview] info requested (code=" + code + ")");
    co_await services.popups.ShowAsync(std::make_shared<PackInfoPopupDataModel>(code, name));
}
