#pragma once

#include "engine/tasks/Task.h"
#include "foundation/screens/PresenterBase.h"

class SellPlayersPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/SellPlayers";
    explicit SellPlayersPageDataModel(std::function<Task<>()> onSold = {})
        : DataModelBase(ADDRESS), OnSold(std::move(onSold))
    {
    }
    /// After every sale; the page waits for it.
    std::function<Task<>()> OnSold;
};
