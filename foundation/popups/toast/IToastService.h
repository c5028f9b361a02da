#pragma once

#include <QString>

#include <optional>

enum class ToastType
{
    Info = 0,
    Success = 1,
    Warning = 2,
    Error = 3,
};

/// Short messages over everything. A new one takes the place of the old.
class IToastService
{
public:
    virtual ~IToastService() = default;
    /// Without a duration: as long as its kind usually stays.
    virtual void Show(const QString& message, ToastType type, std::optional<double> duration = {}) = 0;
};
