#pragma once

#include "engine/log/IRestLogger.h"

#include <optional>

enum class LogLevel
{
    Debug = 0,
    Info = 1,
    Warning = 2,
    Error = 3,
    None = 4, // As a minimum it silences every line.
};

/// Writes levelled lines to the engine's log: "[WARN] message", or "[WARN] [Tag] message" for a logger with a tag.
class EngineRestLogger : public IRestLogger
{
public:
    explicit EngineRestLogger(LogLevel minLevel, std::optional<QString> tag = {})
        : MinLevel(minLevel), tag(std::move(tag))
    {
    }

    LogLevel MinLevel;
    bool IsEnabled(LogLevel level) const { return level >= MinLevel; }

    void Debug(const QString& message) override;
    void Info(const QString& message) override;
    void Warn(const QString& message) override;
    void Warn(const std::exception_ptr& exception, const QString& message) override;
    void Error(const QString& message) override;
    void Error(const std::exception_ptr& exception, const QString& message) override;

private:
    QString Format(LogLevel level, const QString& message) const;
    std::optional<QString> tag;
};
