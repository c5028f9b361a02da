#pragma once

#include "foundation/screens/PresenterBase.h"

/// The calendar of presents.
class DailyLoginPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/DailyLogin";
    DailyLoginPopupDataModel() : DataModelBase(ADDRESS) {}
    /// The popup's answer: it made way for a lucky box and wants to be shown again afterwards.
    bool ClosedForLuckyBox = false;
};

class DailyRewardPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/DailyReward";
    DailyRewardPopupDataModel() : DataModelBase(ADDRESS) {}
};

class MonthlyQuestsPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/MonthlyQuests";
    MonthlyQuestsPopupDataModel() : DataModelBase(ADDRESS) {}
};

/// The first missions of a new club.
class OnboardingPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/Onboarding";
    OnboardingPopupDataModel() : DataModelBase(ADDRESS) {}
};
