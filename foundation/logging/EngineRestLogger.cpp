/*
 * A log call drops its line when the level is below MinLevel; otherwise Format puts level and tag
 * in front and the line goes to the engine's log.
 */
#include "foundation/logging/EngineRestLogger.h"

#include "engine/log/EngineLog.h"

void EngineRestLogger::Debug(const QString& message)
{
    if (IsEnabled(LogLevel::Debug))
        EngineLog::Plain(Format(LogLevel::Debug, message));
}

void EngineRestLogger::Info(const QString& message)
{
    // Debug and Info lines both go out as plain ones; only the level in front tells them apart.
    if (IsEnabled(LogLevel::Info))
        EngineLog::Plain(Format(LogLevel::Info, message));
}

void EngineRestLogger::Warn(const QString& message)
{
    if (IsEnabled(LogLevel::Warning))
        EngineLog::Warning(Format(LogLevel::Warning, message));
}

void EngineRestLogger::Warn(const std::exception_ptr& exception, const QString& message)
{
    if (IsEnabled(LogLevel::Warning))
        EngineLog::Warning(Format(LogLevel::Warning, message) + '\n' + Describe(exception));
}

void EngineRestLogger::Error(const QString& message)
{
    if (IsEnabled(LogLevel::Error))
        EngineLog::Error(Format(LogLevel::Error, message));
}

void EngineRestLogger::Error(const std::exception_ptr& exception, const QString& message)
{
    if (IsEnabled(LogLevel::Error))
        EngineLog::Error(Format(LogLevel::Error, message) + '\n' + Describe(exception));
}

QString EngineRestLogger::Format(LogLevel level, const QString& message) const
{
    // The order follows the values of LogLevel, 0 to 3, so a level serves as index: Warning is 2
    // and gives [WARN]. Another value, None included, gets [LOG].
    static const QString tags[] = {"[DEBUG]", "[INFO]", "[WARN]", "[ERROR]"};
    const int index = int(level);
    const QString levelTag = index >= 0 && index < 4 ? tags[index] : QStringLiteral("[LOG]");
    return tag ? levelTag + " [" + *tag + "] " + message : levelTag + ' ' + message;
}
