#pragma once

#include "foundation/screens/PresenterBase.h"

/// The match on its pitch. The page finds in `MatchService` what it plays.
class HUDPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/HUD";
    HUDPageDataModel() : DataModelBase(ADDRESS) {}
};
class HUDPageBuilder : public BuilderBase
{
public:
    HUDPageBuilder() : BuilderBase(std::make_shared<HUDPageDataModel>()) {}
    DataModelPointer Build() override { return DataModel; }
};
