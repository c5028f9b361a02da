#pragma once

#include "doors/RewardPopups.h"
#include "ui/rewards/quests/QuestsPopup.h"

/// The first steps of a new player. The header shows his coins, and whatever else he wins here.
class OnboardingPopupPresenter : public QuestsPopupPresenter
{
public:
    static constexpr const char* ADDRESS = OnboardingPopupDataModel::ADDRESS;
    static inline const QString CHAIN_TYPE = QStringLiteral("onboarding");

    explicit OnboardingPopupPresenter(const Services& services)
        : QuestsPopupPresenter(services, {.type = CHAIN_TYPE, .rewardSource = "onboarding", .hasPeriods = false})
    {
    }

protected:
    void OnOpen() override;
    void OnClose() override;
    void OnGaining(const std::optional<RewardBucket>& reward) override;

private:
    std::set<QString> shownCurrencies;
    std::set<QString> formerCurrencies;
};
