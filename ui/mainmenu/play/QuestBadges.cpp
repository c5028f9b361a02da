/*
 * Turns reports about quest chains into what the badges show. Refresh asks the service for a chain
 * and drops the answer; the badge changes when ChainChanged brings the status to ApplyState.
 * Cyclic badges also count down to the end of their cycle there and then refresh, which closes the
 * circle.
 */
#include "ui/mainmenu/play/QuestBadges.h"

#include "doors/RewardPopups.h"
#include "engine/text/Isolate.h"
#include "foundation/time/DueMoment.h"
#include "services/quests/QuestTimes.h"

void QuestChainBadge::OnCreated()
{
    SetActive(false); // until its chain is known
    clicks = button->Clicked.Subscribe([this] { Forget(HandleClickedAsync()); });
}

void QuestChainBadge::Follow(const Services& value)
{
    services = &value;
    // The signal speaks for every chain, so each badge picks out its own.
    chains = value.quests.ChainChanged.Subscribe([this](const QString& chainType, const ChainStatus& status) {
        if (chainType == ChainType())
            ApplyState(status);
    });
}

void QuestChainBadge::Refresh()
{
    Forget(services->quests.GetChainAsync(ChainType(), CancellationToken::Of(this).Quietly()));
}

Task<> QuestChainBadge::HandleClickedAsync()
{
    // Asked again after the popup, as the player may have claimed something in it.
    co_await services->popups.ShowAsync(MakePopup());
    Refresh();
}

void QuestChainBadge::ApplyState(const ChainStatus& status)
{
    SetActive(IsWanted(status));
    claimReady = status.HasClaimable();
    // A claimable prize goes before the count. With five quests, two claimed and none claimable,
    // the pill reads 2/5.
    pillText = claimReady ? PRIZE
                          : Isolate(QStringLiteral("%1/%2")
                                        .arg(std::ranges::count_if(status.Quests, &QuestStatus::IsClaimed))
                                        .arg(status.Quests.size()));
    Q_EMIT changed();
}

DataModelPointer OnboardingBadge::MakePopup() const
{
    return std::make_shared<OnboardingPopupDataModel>();
}
DataModelPointer DailyRewardBadge::MakePopup() const
{
    return std::make_shared<DailyRewardPopupDataModel>();
}
DataModelPointer MonthlyQuestsBadge::MakePopup() const
{
    return std::make_shared<MonthlyQuestsPopupDataModel>();
}

void CyclicQuestBadge::ApplyState(const ChainStatus& status)
{
    // The base goes first, because IsActive below depends on the visibility it sets.
    QuestChainBadge::ApplyState(status);
    // Each status ends the countdown of the one before, so that two never render in turn.
    cycle.Cancel();
    cycle = CancellationSource();
    if (status.CycleEndsAt && IsActive())
        Forget(FollowCycleAsync(*status.CycleEndsAt, cycle.Token()));
    else
        RenderRemaining({});
}

Task<> CyclicQuestBadge::FollowCycleAsync(QDateTime cycleEndsAt, Until stopped)
{
    // A server that is a little late still sends the old cycle.
    if (CycleTimeFormatter::Remaining(cycleEndsAt) <= 0)
        co_await FrameLoop::Current().Delay(DueMoment::ASK_AGAIN_SECONDS, stopped, TimeKind::Real);
    // The rest is computed anew from the end time each round, so late frames don't add up. With
    // 0.4 s left it waits 0.4 s, not a whole second.
    for (double left; (left = CycleTimeFormatter::Remaining(cycleEndsAt)) > 0;)
    {
        RenderRemaining(left);
        co_await FrameLoop::Current().Delay(std::min(left, 1.0), stopped, TimeKind::Real);
    }
    Refresh();
}

void MonthlyQuestsBadge::RenderRemaining(std::optional<double> seconds)
{
    remainingRoot->SetActive(seconds.has_value());
    if (!seconds)
        return;
    const QString value = QString::number(MonthlyQuestsTimeFormatter::LargestUnitValue(*seconds));
    const QString unit = MonthlyQuestsTimeFormatter::LargestUnitLabel(*seconds) + QStringLiteral(" مانده");
    // Called about once a second, but the signal goes out only when the text differs. Hiding keeps
    // the old strings, so they still match when the same value returns.
    if (value == remainingValue && unit == remainingUnit)
        return; // The text stands for hours.
    remainingValue = value;
    remainingUnit = unit;
    Q_EMIT remainingChanged();
}
