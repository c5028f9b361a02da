#pragma once

#include "doors/MainMenu.h"
#include "services/attention/Notifiers.h"
#include "services/experiments/Experiments.h"
#include "ui/shop/ShopSectionsTabPresenter.h"

class StoreTabView : public ShopSectionsTabView
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor claimAvailableTitleColor MEMBER claimAvailableTitleColor)
    Q_PROPERTY(QColor claimUnavailableTitleColor MEMBER claimUnavailableTitleColor)
    /// A fifth balance, which takes a second line.
    Q_PROPERTY(bool showsStamina READ ShowsStamina NOTIFY showsStaminaChanged)
public:
    explicit StoreTabView(QQuickItem* parent = nullptr) : ShopSectionsTabView(parent) {}

    void ApplySectionTitleColor(const QString& code, bool claimAvailable);
    bool ShowsStamina() const { return showsStamina; }
    void SetShowsStamina(bool value);

Q_SIGNALS:
    void showsStaminaChanged();

private:
    bool showsStamina = false;
    QColor claimAvailableTitleColor{244, 195, 36};
    QColor claimUnavailableTitleColor = Qt::white;
};

/// Sells currencies and kits. It goes to where the player was sent, and once to today's gifts when there are new ones.
class StoreTabPresenter : public ShopSectionsTabPresenter, public IStoreScrollTarget
{
public:
    static constexpr const char* ADDRESS = "Tab/Store";

    struct Services
    {
        const ShopSectionsTabPresenter::Services& tab;
        const ShopElementPresenter::Services& cells;
        StoreClaimNotifier& storeClaim;
        EnergyStaminaExperiment* experiment;
    };
    explicit StoreTabPresenter(Services services) : ShopSectionsTabPresenter(services.tab), services(services) {}

    void RequestScrollTo(const std::optional<StoreScrollRequest>& request) override;

protected:
    void OnCreated() override;
    void OnOpen() override;
    void OnClose() override;
    void BindCell(ShopCellPresenterBase& cell) const override;
    QString ShopEntryTabName() const override { return QStringLiteral("Store"); }
    QString ShopEntryPoint() const override;
    Task<> RenderCurrentAsync(CancellationToken token) override;

private:
    StoreTabView& StoreView() const { return *GetView<StoreTabView>(); }
    void ApplyClaimTitleColor();
    Task<> ConsumePendingScrollAsync();
    void TryConsumePendingScroll();

    Services services;
    std::optional<StoreScrollRequest> pendingScroll;
    Subscription claimChanges;
};
