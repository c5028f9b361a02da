/*
 * Gives the club management page its address; opening it takes no data.
 */
#pragma once

#include "foundation/screens/PresenterBase.h"

class ClubManagementPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/ClubManagement";
    ClubManagementPageDataModel() : DataModelBase(ADDRESS) {}
};
