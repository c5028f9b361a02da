#include "ui/shop/StoreTab.h"

const DeclaredScreen<StoreTabPresenter> declared;

void StoreTabView::ApplySectionTitleColor(const QString& code, bool claimAvailable)
{
    if (SectionElement* section = TryGetBoundSection(code))
        section->SetTitleColor(claimAvailable ? claimAvailableTitleColor : claimUnavailableTitleColor);
}

void StoreTabView::SetShowsStamina(bool value)
{
    showsStamina = value;
    Q_EMIT showsStaminaChanged();
}

void StoreTabPresenter::OnCreated()
{
    ShopSectionsTabPresenter::OnCreated();
    claimChanges = services.storeClaim.Changed.Subscribe([this] { ApplyClaimTitleColor(); });
}

void StoreTabPresenter::RequestScrollTo(const std::optional<StoreScrollRequest>& request)
{
    pendingScroll = request;
    TryConsumePendingScroll();
}

void StoreTabPresenter::OnOpen()
{
    if (!pendingScroll && services.storeClaim.HasUnseenClaim())
        pendingScroll = StoreScrollRequest{StoreClaimNotifier::FREE_DAILY_SECTION, true, {}};
    services.storeClaim.MarkSeen();
    StoreView().SetShowsStamina(services.experiment && services.experiment->IsStaminaEnabled());
    ShopSectionsTabPresenter::OnOpen();
    ApplyClaimTitleColor();
    Forget(ConsumePendingScrollAsync());
}

void StoreTabPresenter::OnClose()
{
    pendingScroll.reset();
    ShopSectionsTabPresenter::OnClose();
}

void StoreTabPresenter::BindCell(ShopCellPresenterBase& cell) const
{
    static_cast<ShopElementPresenter&>(cell).Bind(services.cells);
}

QString StoreTabPresenter::ShopEntryPoint() const
{
    return pendingScroll && pendingScroll->EntryPoint ? *pendingScroll->EntryPoint : QStringLiteral("Direct");
}

Task<> StoreTabPresenter::RenderCurrentAsync(CancellationToken token)
{
    co_await ShopSectionsTabPresenter::RenderCurrentAsync(std::move(token));
    ApplyClaimTitleColor();
    TryConsumePendingScroll();
}

void StoreTabPresenter::ApplyClaimTitleColor()
{
    StoreView().ApplySectionTitleColor(StoreClaimNotifier::FREE_DAILY_SECTION, services.storeClaim.HasClaimable());
}

Task<> StoreTabPresenter::ConsumePendingScrollAsync()
{
    co_await FrameLoop::Current().NextFrame(CancellationToken::Of(this));
    TryConsumePendingScroll();
}

void StoreTabPresenter::TryConsumePendingScroll()
{
    // It waits for its section: the next drawing tries again.
    if (!pendingScroll || !IsActive() || StoreView().IsRendering() ||
        !StoreView().HasActiveSection(pendingScroll->SectionCode))
        return;
    const StoreScrollRequest request = *std::exchange(pendingScroll, {});
    if (!StoreView().ScrollToSection(request.SectionCode, request.Highlight))
        services.tab.logger.Warn("[Store] Scroll target section '" + request.SectionCode + "' not found.");
}
