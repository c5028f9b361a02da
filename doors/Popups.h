#pragma once

#include "engine/tasks/Task.h"
#include "foundation/screens/PresenterBase.h"

class SettingPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/Setting";
    SettingPopupDataModel() : DataModelBase(ADDRESS) {}
};

class SettingPopupBuilder : public BuilderBase
{
public:
    SettingPopupBuilder() : BuilderBase(std::make_shared<SettingPopupDataModel>()) {}
    DataModelPointer Build() override { return DataModel; }
};

class FeedbackPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/Feedback";
    FeedbackPopupDataModel() : DataModelBase(ADDRESS) {}
    /// The popup's answer: this player is happy enough to be asked for a rating in the store.
    bool AskForStoreRating = false;
};

class LogoSelectionPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/LogoSelection";
    LogoSelectionPopupDataModel() : DataModelBase(ADDRESS) {}
};

class KitSelectionPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/KitSelection";
    KitSelectionPopupDataModel() : DataModelBase(ADDRESS) {}
};

/// Stands in the way until a connection is back. Who opens it says what retrying means, and closes it.
class NoConnectionPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/NoConnection";
    NoConnectionPopupDataModel() : DataModelBase(ADDRESS) {}
    /// True when the connection is back.
    std::function<Task<bool>()> OnRetryAsync;
    std::function<void()> OnExit;
};
