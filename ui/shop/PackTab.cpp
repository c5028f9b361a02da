/*
 * Draws the player's own packs above the sections on sale and scrolls to the section the footer
 * announced. FetchOwnedAsync or PrewarmAsync makes the first drawing of the owned row through the
 * RedrawLoop; later changes of the inventory make it draw again, with RenderOwnedAsync doing the
 * work. The scroll has to wait for both the owned row and the sections, so whatever finishes one
 * of them calls TryConsumePendingScroll.
 */
#include "ui/shop/PackTab.h"

const DeclaredScreen<PackTabPresenter> declared;

Task<> PackTabView::PrewarmAsync(SectionElement::CellSetup cellSetup, int perFrame, CancellationToken token)
{
    co_await ShopSectionsTabView::PrewarmAsync(std::move(cellSetup), perFrame, token);
    co_await EnsureOwnedPool().WarmAsync(ownedWarmCount, perFrame, token);
}

Pool<OwnedPackElement>& PackTabView::EnsureOwnedPool()
{
    if (!ownedPool)
        ownedPool.emplace(ownedPackTemplate, 0, ownedPacksContainer);
    return *ownedPool;
}

// Sets up the bound elements in order, asks the pool for more only when they run out, and releases
// the surplus at the end. With 7 bound and 3 entries, the first 3 are set up anew and the other 4
// go back.
Task<> PackTabView::RenderOwnedPacksAsync(PackInventory entries, OwnedPackElement::OnClick onClick, ColorOf colorOf,
                                          int perFrame, CancellationToken token)
{
    SetOwnedCount(int(entries.size()));
    if (entries.empty())
    {
        // Only the row is hidden; its elements stay bound for the next call that has entries.
        HideOwnedPacks();
        co_return;
    }
    yourPacksRoot->SetActive(true);
    // The remainder below would divide by zero otherwise.
    perFrame = std::max(perFrame, 1);
    std::size_t shown = 0;
    for (std::size_t i = 0; i < entries.size(); ++i)
    {
        if (shown == boundOwnedPacks.size())
        {
            OwnedPackElement* pack = EnsureOwnedPool().RequestActive();
            // An entry without an element is skipped and shown stays put, so boundOwnedPacks gets
            // neither a null nor a gap.
            if (!pack)
                continue;
            boundOwnedPacks.push_back(pack);
        }
        OwnedPackElement* pack = boundOwnedPacks[shown++];
        pack->SetActive(true);
        pack->Setup(entries[i], onClick);
        pack->SetPackColor(colorOf(entries[i]));
        // Spreads a long list over frames: with perFrame 5 it waits after the entries at 4, 9, 14
        // and so on.
        if ((i + 1) % std::size_t(perFrame) == 0)
            co_await FrameLoop::Current().NextFrame(token);
    }
    while (boundOwnedPacks.size() > shown)
    {
        // The pool surely exists here, as bound elements come from EnsureOwnedPool.
        ownedPool->Release(boundOwnedPacks.back());
        boundOwnedPacks.pop_back();
    }
    // One that comes back from the pool may stand anywhere among the others.
    for (std::size_t i = 1; i < boundOwnedPacks.size(); ++i)
        boundOwnedPacks[i]->stackAfter(boundOwnedPacks[i - 1]);
}

void PackTabView::HideOwnedPacks()
{
    yourPacksRoot->SetActive(false);
}

void PackTabView::SetOwnedCount(int value)
{
    ownedCount = value;
    Q_EMIT ownedCountChanged();
}

void PackTabView::ApplySectionTitleColor(const QString& code, bool claimAvailable)
{
    if (SectionElement* section = TryGetBoundSection(code))
        section->SetTitleColor(claimAvailable ? claimAvailableTitleColor : claimUnavailableTitleColor);
}

PackTabPresenter::PackTabPresenter(Services services)
    : ShopSectionsTabPresenter(services.tab),
      services(services),
      owned(QStringLiteral("[PackTab] owned packs"), *this, services.tab.logger,
            [this](CancellationToken token) { return RenderOwnedAsync(std::move(token)); })
{
}

void PackTabPresenter::OnCreated()
{
    ShopSectionsTabPresenter::OnCreated();
    PackView().HideOwnedPacks();
    changes += services.packs.InventoryChanged.Subscribe([this] { HandleInventoryChanged(); });
    changes += services.packFooter.Changed.Subscribe([this] { ApplyClaimTitleColor(); });
}

void PackTabPresenter::OnOpen()
{
    pendingScroll = services.packFooter.SectionCode(); // Once seen, it announces nothing any more.
    services.packFooter.MarkSeen();
    ShopSectionsTabPresenter::OnOpen();
    ApplyClaimTitleColor();
    Forget(ConsumePendingScrollAsync());
    // A row drawn before needs a redraw only if something changed while the tab was closed, and
    // the loop knows that. Otherwise the first drawing is still due.
    if (owned.IsRendered())
        owned.HandleOpened();
    else
        Forget(FetchOwnedAsync(UntilClosed()));
}

void PackTabPresenter::OnClose()
{
    // A scroll that did not happen belongs to this opening and must not surprise the player in the
    // next.
    pendingScroll.clear();
    ShopSectionsTabPresenter::OnClose();
}

void PackTabPresenter::BindCell(ShopCellPresenterBase& cell) const
{
    // The token is asked for at the click, so it belongs to the opening of that moment and not to
    // the one in which the cell was bound.
    static_cast<PackElementPresenter&>(cell).Bind(services.cells, [this] { return UntilClosed(); });
}

Task<> PackTabPresenter::RenderCurrentAsync(CancellationToken token)
{
    co_await ShopSectionsTabPresenter::RenderCurrentAsync(std::move(token));
    // SetupAsync gives a section its ordinary title colour, so the claim colour has to be put on
    // after drawing.
    ApplyClaimTitleColor();
    TryConsumePendingScroll();
}

void PackTabPresenter::ApplyClaimTitleColor()
{
    PackView().ApplySectionTitleColor(PackFooterNotifier::PACK_FREE_SECTION, services.packFooter.HasClaimable());
}

Task<> PackTabPresenter::ConsumePendingScrollAsync()
{
    // This wait follows the presenter's life, not the opening. If the tab closes meanwhile,
    // OnClose has emptied pendingScroll and the try does nothing.
    co_await FrameLoop::Current().NextFrame(CancellationToken::Of(this));
    TryConsumePendingScroll();
}

void PackTabPresenter::TryConsumePendingScroll()
{
    // The owned row pushes the sections down, so the target's place is not final before
    // ownedSettled. A condition not yet met leaves the code in place for the next try.
    if (pendingScroll.isEmpty() || !IsActive() || !ownedSettled || PackView().IsRendering() ||
        !PackView().HasActiveSection(pendingScroll))
        return;
    // Emptied before scrolling, so a section that is not found is logged once and not tried again.
    const QString code = std::exchange(pendingScroll, {});
    if (!PackView().ScrollToSection(code, true))
        services.tab.logger.Warn("[PackTab] Scroll target section '" + code + "' not found.");
}

void PackTabPresenter::HandleInventoryChanged()
{
    owned.HandleChanged();
    // After a failed fetch the loop has usually drawn nothing, and HandleChanged does not make a
    // first drawing.
    if (ownedMissing && IsOpen())
        Forget(FetchOwnedAsync(UntilClosed())); // They have come after all.
}

Task<> PackTabPresenter::FetchOwnedAsync(CancellationToken token)
{
    // Lowered before the wait, so a change that arrives meanwhile does not start a second fetch.
    ownedMissing = false;
    IRestLogger& logger = services.tab.logger;
    const CancellationToken alive = CancellationToken::Of(this);
    try
    {
        const bool isLoaded = co_await services.packs.EnsureInventoryLoadedAsync(token);
        if (token.IsCancelled())
            co_return;
        if (isLoaded)
            co_await owned.RenderFirstAsync(token);
        else
        {
            logger.Error(QStringLiteral("[PackTab] packs_inventory failed"));
            GiveUpOwned();
        }
    }
    catch (const Cancelled&)
    {
        logger.Debug(QStringLiteral("[PackTab] owned packs fetch canceled"));
    }
    catch (...)
    {
        logger.Error(std::current_exception(), QStringLiteral("[PackTab] owned packs fetch failed"));
        // The presenter may be gone after the wait; this throws before GiveUpOwned touches it. The
        // logger was taken by reference beforehand for the same reason.
        alive.ThrowIfCancelled();
        GiveUpOwned();
    }
}

// Settles the row without packs, so that a failed fetch does not hold back the scroll to a
// section.
void PackTabPresenter::GiveUpOwned()
{
    PackView().HideOwnedPacks();
    PackView().RebuildLayout();
    ownedSettled = true;
    TryConsumePendingScroll();
    // Raised before Outdate, so an inventory change that follows from it finds the flag set and
    // fetches again.
    ownedMissing = true;
    services.tab.facts.Outdate({Fact::Packs}); // They are asked for in silence until they come.
}

Task<> PackTabPresenter::RenderOwnedAsync(CancellationToken token)
{
    constexpr int packsPerFrame = 5;
    const auto open = [this](const PackInventoryEntry& entry) { OnOwnedPackClicked(entry); };
    const auto colorOf = [this](const PackInventoryEntry& entry) {
        return services.cells.colors.Resolve(entry.Colors ? entry.Colors->Preview : QString())
            .value_or(Qt::transparent);
    };
    co_await PackView().RenderOwnedPacksAsync(services.packs.GetCachedInventory(), open, colorOf, packsPerFrame,
                                              std::move(token));
    // The layout has to be final before the scroll looks for its target.
    PackView().RebuildLayout();
    ownedSettled = true;
    TryConsumePendingScroll();
}

void PackTabPresenter::OnOwnedPackClicked(const PackInventoryEntry& entry)
{
    if (services.cells.screens.Has(PackPreviewPageDataModel::ADDRESS))
        Forget(services.cells.pages.ShowAsync(std::make_shared<PackPreviewPageDataModel>(entry)));
}

Task<> PackTabPresenter::PrewarmAsync(CancellationToken token)
{
    IRestLogger& logger = services.tab.logger;
    const CancellationToken alive = CancellationToken::Of(this);
    co_await ShopSectionsTabPresenter::PrewarmAsync(token);
    // Drawing now would show an empty row and mark the loop as rendered, and OnOpen would then
    // skip the fetch.
    if (!services.packs.IsInventoryLoaded())
    {
        logger.Debug(QStringLiteral("[Prewarm] Pack inventory not loaded; owned packs will build on first open."));
        co_return;
    }
    try
    {
        co_await owned.RenderFirstAsync(token);
        logger.Info(QStringLiteral("[Prewarm] Owned packs pre-built."));
    }
    catch (const Cancelled&)
    {
        // Passes the cancellation on when the presenter itself has ended; otherwise only the
        // prewarming was stopped, which is worth no more than a log line.
        alive.ThrowIfCancelled();
        logger.Debug(QStringLiteral("[Prewarm] Owned packs pre-build canceled."));
    }
    catch (...)
    {
        logger.Warn(std::current_exception(),
                    QStringLiteral("[Prewarm] Owned packs pre-build failed; the list will build on first open."));
    }
}
