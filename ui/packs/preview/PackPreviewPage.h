#pragma once

#include "flows/packs/PackOpeningLauncher.h"
#include "flows/paying/ShopProductPurchaser.h"
#include "foundation/header/HeaderState.h"
#include "foundation/screens/BackKey.h"
#include "foundation/screens/Everyday.h"
#include "ui/packs/preview/PackPreviewPageView.h"

/// Shows one pack: to be bought and opened at once, or an owned one to be opened.
class PackPreviewPagePresenter : public Presenter<PackPreviewPageView, PackPreviewPageDataModel>
{
public:
    static constexpr double MUSIC_FADE_OUT_SECONDS = 0.3;
    static constexpr double AMBIENCE_FADE_SECONDS = 0.3;
    /// How long an opened pack waits for its own picture: without it there is nothing to tear.
    static constexpr double PICTURE_PATIENCE_SECONDS = 3;

    struct Services : Everyday
    {
        ShopProductPurchaser& purchaser;
        ShopService& shop;
        const PacksService& packs;
        BackKey& backKey;
        IPackOpeningLauncher& launcher;
        const PackOpeningSettings& opening;
        ICurrencyVisibility& currencies;
        const PurchaseAffordability& affordability;
        ICurrencySource& wallet;
        const ProductColorResolver& colors;
    };
    explicit PackPreviewPagePresenter(Services services)
        : services(services), prices(services.affordability, services.wallet)
    {
    }

protected:
    void OnCreated() override;
    void OnInitialize() override;
    void OnOpen() override;
    void OnClose() override;

private:
    void BindPurchaseAffordability();
    void SetUsable(bool value);
    Task<> BuyAsync(Task<PurchaseOutcome> purchase, CancellationToken token);
    Task<> PrewarmPackOpeningAsync(CancellationToken token);
    Task<> OpenOwnedPackAsync(CancellationToken token);
    Task<> PrepareOwnedPackAsync(QString code, CancellationToken token);
    bool IsStillOwned(const QString& code) const;
    Task<> ShowPreparedPackAsync(CancellationToken token);
    Task<> ShowInfoAsync();

    Services services;
    AffordabilityBinder prices;
    ShopProductPointer product; // The newest that is known of it; null for an owned pack.
    DataModelPointer preparedPackOpen;
    std::optional<Task<>> packImageLoad;
    std::optional<Task<>> packOpeningPrewarm;
};
