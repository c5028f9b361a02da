#pragma once

#include "foundation/screens/PresenterBase.h"

#include <QDateTime>

#include <optional>

/// The open popup reads this again every frame, so the gate may change it.
class MaintenancePopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/Maintenance";
    MaintenancePopupDataModel() : DataModelBase(ADDRESS) {}
    QString Message;
    std::optional<QDateTime> EndsAt;
};
