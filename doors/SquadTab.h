#pragma once

#include "foundation/screens/PresenterBase.h"

/// The club's line-up on the pitch. The menu shows it as it is; another page that holds it says so here.
class SquadTabDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Tab/Squad";
    SquadTabDataModel() : DataModelBase(ADDRESS) {}
    /// The loading overlay covers everything that is fetched, not only what is changed.
    bool ShowLoadingWhileFetching = false;
    /// With it the tab has a way back of its own.
    std::function<void()> OnBack;
};
