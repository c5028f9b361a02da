#pragma once

#include "foundation/screens/PresenterBase.h"

/// The calendar of presents.
class DailyLoginPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/DailyLogin";
    DailyLoginPopupDataModel() : DataModelBase(ADDRESS) {}
    /// The popup's answer: it made room for a chest that it gave. Show it again afterwards.
    bool ClosedForLuckyBox = false;
};

/// The quests of today.
class DailyRewardPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/DailyReward";
    DailyRewardPopupDataModel() : DataModelBase(ADDRESS) {}
};

/// The quests of this month.
class MonthlyQuestsPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/MonthlyQuests";
    MonthlyQuestsPopupDataModel() : DataModelBase(ADDRESS) {}
};

/// What a new player learns by doing.
class OnboardingPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/Onboarding";
    OnboardingPopupDataModel() : DataModelBase(ADDRESS) {}
};
