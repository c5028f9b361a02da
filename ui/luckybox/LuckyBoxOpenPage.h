#pragma once

#include "doors/LuckyBox.h"
#include "flows/rewards/RewardEffects.h"
#include "foundation/screens/BackKey.h"
#include "foundation/screens/Everyday.h"
#include "foundation/settings/SettingsService.h"
#include "services/luckybox/LuckyBoxOffers.h"
#include "ui/luckybox/LuckyBoxOpenPageView.h"
#include "ui/luckybox/animation/ILuckyBoxOpenAnimator.h"

/// Opens lucky boxes, one after the other. Each takes some taps, of which every one may make it a better chest, and one
/// more, for which the server gives what is in it.
class LuckyBoxOpenPagePresenter : public PresenterBase
{
public:
    using DataModel = LuckyBoxOpenPageDataModel;
    static inline const QString REWARD_SOURCE = QStringLiteral("lucky_box");
    static constexpr double MUSIC_FADE_OUT_SECONDS = 0.3;
    static constexpr double AMBIENCE_FADE_OUT_SECONDS = 0.3;

    struct Services : Everyday
    {
        BackKey& backKey;
        LuckyBoxService& luckyBoxes;
        LuckyBoxOffers& offers;
        PaidCalls& paid;
        RewardEffects& rewardEffects;
        RewardItems& rewardItems;
        ICurrencyVisibility& currencyVisibility;
        HapticFeedback& haptics;
    };
    explicit LuckyBoxOpenPagePresenter(const Services& services) : services(services) {}

    void Initialize(DataModelPointer model) override;

protected:
    void OnCreated() override;
    void OnOpen() override;
    void OnClose() override;

private:
    LuckyBoxOpenPageView& Page() const { return *GetView<LuckyBoxOpenPageView>(); }
    int TotalTaps() const { return int(box->TapLevels.size()); }
    int LevelAfter(int tapsDone) const;
    void Load(const LuckyBoxModel& next);
    void Enter();
    void ShowReadyToOpen();
    void HandleTapped(QPointF tapPoint);
    void HandleTapUnlocked();
    void StartOpening(QPointF tapPoint);
    Task<> ClaimAsync(CancellationToken token);
    Task<Result<LuckyBoxClaimResult>> AskForRewardAsync(qint64 boxId, CancellationToken token);
    void Reveal();
    void CancelOpening();
    void HandleClaimFailed(const GameServerError& error);
    void HandleRewardSettled();
    Task<> PlayRewardEffectsAsync(LuckyBoxClaimResult result, CancellationToken token);
    void HandleContinue();
    /// The back key does what the button on the page does. While the chest opens there is none.
    void HandleBack();
    /// The boxes that are still closed come another time.
    void PutOff();
    void Leave();
    QString Describe(const std::optional<RewardBucket>& reward) const;

    Services services;
    ILuckyBoxOpenAnimator* animator = nullptr;
    std::optional<LuckyBoxModel> box; // on the page
    std::optional<LuckyBoxClaimResult> claim;
    int taps = 0;
    bool opening = false;
    bool entered = false; // since the last data model came
    bool leaving = false;
    BalanceHold gainsToCome; // The header waits for what will fly.
};
