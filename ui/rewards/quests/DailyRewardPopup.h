/*
 * Sets up the common quests popup for the daily quests and shows the remaining time as a clock.
 */
#pragma once

#include "doors/RewardPopups.h"
#include "services/quests/QuestTimes.h"
#include "ui/rewards/quests/QuestsPopup.h"

/// The quests of today, with a clock.
class DailyRewardPopupPresenter : public QuestsPopupPresenter
{
public:
    static constexpr const char* ADDRESS = DailyRewardPopupDataModel::ADDRESS;

    // Leaves `closesWhenEmpty` at its default, which the monthly popup sets to true.
    explicit DailyRewardPopupPresenter(const Services& services)
        : QuestsPopupPresenter(services, {.type = "daily", .rewardSource = "quest"})
    {
    }

protected:
    QString Describe(double remaining) const override { return DailyRewardTimeFormatter::FormatClock(remaining); }
};
