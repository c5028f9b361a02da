#pragma once

#include <QString>

#include <exception>

/// The one logging interface of the game. Messages begin with a bracketed component, "[Audio] ...", and never hold a
/// token, a full phone number, a full device id or a receipt: logs travel.
class IRestLogger
{
public:
    virtual ~IRestLogger() = default;

    virtual void Debug(const QString& message) = 0;
    virtual void Info(const QString& message) = 0;
    virtual void Warn(const QString& message) = 0;
    virtual void Warn(const std::exception_ptr& exception, const QString& message) = 0;
    virtual void Error(const QString& message) = 0;
    virtual void Error(const std::exception_ptr& exception, const QString& message) = 0;
};
