#pragma once

#include "engine/tasks/Task.h"
#include "foundation/screens/PresenterBase.h"

/// The club's own page: its men, its titles, its looks.
class ClubManagementPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/ClubManagement";
    ClubManagementPageDataModel() : DataModelBase(ADDRESS) {}
};

/// Lets a guest put his club into safety with a phone number. The club's profile then has it.
class IClubPhoneLinker
{
public:
    virtual ~IClubPhoneLinker() = default;
    virtual Task<> LinkAsync() = 0;
};
