/*
 * Hands the chest to the page that opens it; the box is moved in and cannot change afterwards.
 */
#pragma once

#include "foundation/screens/PresenterBase.h"
#include "services/luckybox/LuckyBoxService.h"

/// Opens one chest, with taps.
class LuckyBoxOpenPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/LuckyBoxOpen";
    explicit LuckyBoxOpenPageDataModel(LuckyBoxModel box) : DataModelBase(ADDRESS), Box(std::move(box)) {}
    const LuckyBoxModel Box;
};
