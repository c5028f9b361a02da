#include "ui/shop/popups/MiniShopPopup.h"

#include "engine/log/EnumName.h"
#include "foundation/screens/UIFactory.h"

const DeclaredScreen<MiniShopPopupPresenter> declared;

void IapPurchaseFeedback::Track(const ShopProducts& products)
{
    for (const ShopProductPointer& product : products)
        if (!product->Sku.isEmpty())
            tracked.insert(product->Sku);
}

void IapPurchaseFeedback::Clear()
{
    tracked.clear();
    validating.clear();
}

void IapPurchaseFeedback::OnValidating(const QString& sku)
{
    if (tracked.contains(sku))
        validating.insert(sku);
}

IapFeedbackKind IapPurchaseFeedback::OnFailed(const PurchaseFailedEventArgs& args)
{
    if (!tracked.contains(args.ProductId))
        return IapFeedbackKind::None;
    const bool wasValidating = validating.erase(args.ProductId) > 0;
    return args.Recovered       ? IapFeedbackKind::None
           : args.Indeterminate ? IapFeedbackKind::Pending
           : wasValidating      ? IapFeedbackKind::ServerFailed
           : args.UserCancelled ? IapFeedbackKind::Cancelled
                                : IapFeedbackKind::Failed;
}

IapFeedbackKind IapPurchaseFeedback::OnSucceeded(const PurchaseSucceededEventArgs& args)
{
    if (!tracked.contains(args.ProductId))
        return IapFeedbackKind::None;
    validating.erase(args.ProductId);
    return args.Recovered ? IapFeedbackKind::None : IapFeedbackKind::Succeeded;
}

void MiniShopPopupView::OnCreated()
{
    clicks = backButton->Clicked.Subscribe([this] { BackClicked.Raise(); });
}

void MiniShopPopupView::ShowBalance(qint64 coins, qint64 required)
{
    shortfallText->SetText(QString::number(std::max<qint64>(required - coins, 0)));
    coinBalanceText->SetText(QString::number(coins));
    coinBalanceText->SetColor(coins >= required ? enoughColor : shortColor);
}

Task<> MiniShopPopupView::RenderProductsAsync(ShopProducts products, SectionElement::CellSetup cellSetup, int perFrame,
                                              CancellationToken token)
{
    return section->SetupAsync(SECTION_CODE, sectionTitle, sectionTitleColor, std::move(products), std::move(cellSetup),
                               cellTemplate,
                               {.Padding = {padding, padding, padding, padding},
                                .CellSize = cellSize,
                                .Spacing = spacing,
                                .ConstraintCount = columns},
                               perFrame, std::move(token));
}

void MiniShopPopupPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    whileOpen += GetView().BackClicked.Subscribe([this] { Hide(); });
    whileOpen += services.wallet.Changed().Subscribe([this](const CurrencyState&) { OnWalletChanged(); });
    if (services.iap)
    {
        whileOpen += services.iap->ReceiptValidating().Subscribe(
            [this](const ReceiptValidatingEventArgs& args) { feedback.OnValidating(args.ProductId); });
        whileOpen +=
            services.failures->TellBy([this](const PurchaseFailedEventArgs& args) { return TryTellFailure(args); });
        whileOpen += services.iap->PurchaseSucceeded().Subscribe([this](const PurchaseSucceededEventArgs& args) {
            if (feedback.OnSucceeded(args) == IapFeedbackKind::Succeeded)
                services.toasts.Show(SUCCESS_TOAST, ToastType::Success);
        });
    }
    GetView().ShowBalance(Coins(), Model().RequiredCoins);
    Forget(LoadProductsAsync(UntilClosed()));
    services.reporter.Track(AnalyticsEventBuilder("shop_entry", AnalyticsCategory::Progression)
                                .With("progression01", "Shop")
                                .With("progression02", "MiniShop")
                                .With("progression03", "Direct")
                                .With("status", "start")
                                .Build());
}

void MiniShopPopupPresenter::OnClose()
{
    feedback.Clear();
    PresenterBase::OnClose();
}

qint64 MiniShopPopupPresenter::Coins() const
{
    const CurrencyAmount* coins = services.wallet.Current()->TryGet(QStringLiteral("coin"));
    return coins ? coins->Value : 0;
}

void MiniShopPopupPresenter::OnWalletChanged()
{
    const qint64 required = Model().RequiredCoins;
    GetView().ShowBalance(Coins(), required);
    if (Coins() < required)
        return;
    services.logger.Info(QStringLiteral("[MiniShop] coins now cover %1; closing.").arg(required));
    Hide();
}

bool MiniShopPopupPresenter::TryTellFailure(const PurchaseFailedEventArgs& args)
{
    const IapFeedbackKind kind = feedback.OnFailed(args);
    services.logger.Info(
        QStringLiteral("[MiniShop] IAP failed (product=%1, feedback=%2)").arg(args.ProductId, EnumName(kind)));
    switch (kind)
    {
    case IapFeedbackKind::Pending:
        services.toasts.Show(PENDING_TOAST, ToastType::Info);
        break;
    case IapFeedbackKind::Cancelled:
        services.toasts.Show(STORE_CANCELED_TOAST, ToastType::Error);
        break;
    case IapFeedbackKind::ServerFailed:
    case IapFeedbackKind::Failed:
        services.toasts.Show(STORE_FAIL_TOAST, ToastType::Error);
        break;
    case IapFeedbackKind::None:
    case IapFeedbackKind::Succeeded:
        return false;
    }
    return true;
}

Task<> MiniShopPopupPresenter::LoadProductsAsync(CancellationToken token)
{
    const bool isLoaded = co_await services.shop.EnsureLoadedAsync(token);
    token.ThrowIfCancelled();
    if (!isLoaded)
    {
        services.logger.Warn(QStringLiteral("[MiniShop] shop catalog unavailable; showing no products."));
        co_await GetView().retry->UntilFreshAsync(services.facts, {Fact::Shop});
        token.ThrowIfCancelled();
    }
    const ShopSections sections = services.shop.GetSections({MiniShopPopupView::SECTION_CODE});
    if (sections.empty())
    {
        services.logger.Warn(QStringLiteral("[MiniShop] shop has no coin section."));
        co_return;
    }
    ShopProducts products;
    for (const ShopProductPointer& product : sections.begin()->second)
        if (product->PurchaseType == ShopPurchaseType::Iap)
            products.push_back(product);
    feedback.Track(products);
    const SectionElement::CellSetup bind = [&cells = services.cells](ShopCellPresenterBase& made) {
        static_cast<ShopElementPresenter&>(made).Bind(cells);
    };
    co_await GetView().RenderProductsAsync(std::move(products), bind, 5, token);
}
