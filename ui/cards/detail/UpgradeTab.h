#pragma once

#include "engine/tasks/Busy.h"
#include "flows/paying/Paying.h"
#include "foundation/audio/SoundServices.h"
#include "foundation/screens/Everyday.h"
#include "services/cards/BannerAssets.h"
#include "services/cards/PlayerConditionService.h"
#include "services/cards/Progression.h"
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

    struct Services : Everyday, Paying
    {
        IProgressionApi& progressions;
        PlayerConditionService& conditions;
        const BannerAssetService& banners;
        const PositionAffinityCalculator& affinity;
        WalletService& wallet;
        ErrorSoundPlayer& errorSound;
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
    Task<> LoadAsync(Until left);
    /// What became of a payment without an answer. A failure when it is still unknown.
    Task<Result<>> SettleAsync(Until closed);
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
    bool isUnsettled = false; // A payment had no answer.
    Subscriptions links;
};
