/*
 * The pack tab of the shop, split into a view that owns the row of owned packs with its pool, and
 * a presenter that decides when to fetch, draw and scroll. Both build on the general tab of
 * sections, which handles the products on sale. ownedSettled and pendingScroll tie the two halves
 * together: the jump to a section waits until the row above it has its place.
 */
#pragma once

#include "services/attention/Notifiers.h"
#include "ui/shop/OwnedPackElement.h"
#include "ui/shop/PackElementPresenter.h"
#include "ui/shop/ShopSectionsTabPresenter.h"

// Adds the owned row to the sections, and two colours for a section title, chosen by whether there
// is something to claim.
class PackTabView : public ShopSectionsTabView
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(VisualElement, yourPacksRoot)
    ELEMENT(QQuickItem, ownedPacksContainer)
    ELEMENT(QQmlComponent, ownedPackTemplate)
    Q_PROPERTY(int ownedCount READ OwnedCount NOTIFY ownedCountChanged)
    Q_PROPERTY(int ownedWarmCount MEMBER ownedWarmCount)
    Q_PROPERTY(QColor claimAvailableTitleColor MEMBER claimAvailableTitleColor)
    Q_PROPERTY(QColor claimUnavailableTitleColor MEMBER claimUnavailableTitleColor)
public:
    using ColorOf = std::function<QColor(const PackInventoryEntry&)>;
    explicit PackTabView(QQuickItem* parent = nullptr) : ShopSectionsTabView(parent) {}

    Task<> PrewarmAsync(SectionElement::CellSetup cellSetup, int perFrame, CancellationToken token) override;
    /// Without packs the row goes.
    Task<> RenderOwnedPacksAsync(PackInventory entries, OwnedPackElement::OnClick onClick, ColorOf colorOf,
                                 int perFrame, CancellationToken token);
    // Leaves the elements bound, so OwnedPacks still returns those of the last drawing while the
    // row is hidden.
    void HideOwnedPacks();
    void ApplySectionTitleColor(const QString& code, bool claimAvailable);
    /// In the order of the inventory.
    const std::vector<OwnedPackElement*>& OwnedPacks() const { return boundOwnedPacks; }

Q_SIGNALS:
    void ownedCountChanged();

private:
    // Creates the pool at the first call, whether that comes from prewarming or from drawing.
    Pool<OwnedPackElement>& EnsureOwnedPool();
    int OwnedCount() const { return ownedCount; }
    void SetOwnedCount(int value);

    int ownedCount = 0;
    // How many elements PrewarmAsync makes ahead; a larger inventory takes the rest from the pool
    // while it is drawn.
    int ownedWarmCount = 4;
    QColor claimAvailableTitleColor{244, 195, 36};
    QColor claimUnavailableTitleColor = Qt::white;
    std::optional<Pool<OwnedPackElement>> ownedPool;
    // Holds no null. RenderOwnedPacksAsync fits it to the entries and hands what is left over back
    // to ownedPool.
    std::vector<OwnedPackElement*> boundOwnedPacks;
};

/// The player's own packs and those on sale. It opens at what its button in the footer announced.
class PackTabPresenter : public ShopSectionsTabPresenter
{
public:
    static constexpr const char* ADDRESS = "Tab/Pack";

    // Holds references only, so what they point to must outlive the presenter.
    struct Services
    {
        const ShopSectionsTabPresenter::Services& tab;
        const PackElementPresenter::Services& cells;
        PacksService& packs;
        PackFooterNotifier& packFooter;
    };
    explicit PackTabPresenter(Services services);

    Task<> PrewarmAsync(CancellationToken token) override;

protected:
    void OnCreated() override;
    void OnOpen() override;
    void OnClose() override;
    void BindCell(ShopCellPresenterBase& cell) const override;
    QString ShopEntryTabName() const override { return QStringLiteral("Pack"); }
    Task<> RenderCurrentAsync(CancellationToken token) override;

private:
    PackTabView& PackView() const { return *GetView<PackTabView>(); }
    void ApplyClaimTitleColor();
    Task<> ConsumePendingScrollAsync();
    void TryConsumePendingScroll();
    void HandleInventoryChanged();
    Task<> FetchOwnedAsync(CancellationToken token);
    Task<> RenderOwnedAsync(CancellationToken token);
    void GiveUpOwned();
    void OnOwnedPackClicked(const PackInventoryEntry& entry);

    Services services;
    // Goes down with the presenter, and its destructor then cancels the redraws it started itself.
    RedrawLoop owned;
    bool ownedMissing = false; // They could not be fetched.
    bool ownedSettled = false; // The row takes its final place, so the sections below it have theirs.
    QString pendingScroll;     // the code of a section; empty when there is nowhere to go
    Subscriptions changes;
};
