#pragma once

#include "engine/tasks/Busy.h"
#include "flows/paying/IInsufficientCurrencyPrompt.h"
#include "foundation/audio/SoundServices.h"
#include "foundation/popups/loading/LoadingService.h"
#include "foundation/popups/toast/ToastService.h"
#include "foundation/screens/PopupFlow.h"
#include "services/analytics/RevenueReporters.h"
#include "services/cards/BannerAssets.h"
#include "services/cards/Progression.h"
#include "services/economy/Affordability.h"
#include "simulation/positions/PositionAffinityCalculator.h"
#include "ui/cards/detail/CelebrationAnimator.h"
#include "ui/cards/detail/PlayerCardDetailTab.h"
#include "ui/cards/detail/UpgradeTabView.h"

/// Trains him for tokens, and raises his level for money. The server computes everything.
class PlayerCardDetailUpgradeTabPresenter : public PlayerCardDetailTabPresenterBase
{
public:
    static constexpr int ADD_XP_SMALL = 10; // in tokens
    static constexpr int ADD_XP_LARGE = 50;

    struct Services
    {
        IProgressionApi& progressions;
        const BannerAssetService& banners;
        const PositionAffinityCalculator& affinity;
        const PurchaseAffordability& affordability;
        IInsufficientCurrencyPrompt& shortfall;
        WalletService& wallet;
        PaidCalls& paid;
        PopupFlow& popups;
        ILoadingService& loading;
        IToastService& toast;
        ErrorSoundPlayer& errorSound;
        IAudioService& audio;
        const SoundCatalog& sounds;
        ICurrencyResourceEventReporter& resources;
        IRestLogger& logger;
    };
    PlayerCardDetailUpgradeTabPresenter(PresenterBase& popup, PlayerCardDetailUpgradeTabView& view,
                                        IPlayerCardDetailCelebrationAnimator& celebration, Services services);

    /// On every drawing of what the server says.
    Event<bool> ReadyToUpgradeChanged;
    /// His rating has risen.
    Event<> Upgraded;

    PlayerCardDetailTab Tab() const override { return PlayerCardDetailTab::Level; }
    void Bind(PopupPointer value) override;
    void Activate() override;
    bool IsReadyToUpgrade() const;

protected:
    void OnEnded() override { view.StopBursts(); }

private:
    Task<> LoadAsync(CancellationToken token);
    void Render(bool highlightGain);
    void RefreshPrices();
    Task<> AddXpAsync(int tokens);
    Task<> RankUpAsync();
    /// The card gets its new rating.
    void Grow(Popup& card, const ProgressionState& state) const;
    Task<> ReportAsync(GameServerError error);
    Task<> ShowErrorDialogAsync(GameServerError error);

    PlayerCardDetailUpgradeTabView& view;
    IPlayerCardDetailCelebrationAnimator& celebration;
    Services services;
    AffordabilityBinder binder;
    std::optional<ProgressionState> progression;
    Subscriptions links;
};
