#pragma once

#include <QString>

#include <exception>
#include <functional>
#include <typeinfo>

enum class LogChannel
{
    Plain,
    Warning,
    Error,
};

/// The engine's own console. The game's levelled logger writes through it, and so does engine code that has no logger.
class EngineLog
{
public:
    static void Plain(const QString& line) { Write(LogChannel::Plain, line); }
    static void Warning(const QString& line) { Write(LogChannel::Warning, line); }
    static void Error(const QString& line) { Write(LogChannel::Error, line); }
    static void Write(LogChannel channel, const QString& line);

    using Sink = std::function<void(LogChannel, const QString&)>;
    /// Returns the former sink, so that a test can put it back. An empty sink means the console.
    static Sink Replace(Sink sink);
};

/// Type and message of an exception, in one line.
QString Describe(const std::exception_ptr& error);

/// The class's readable name: "Ads::AdUnitType".
QString TypeName(const std::type_info& type);
/// The class's own name, without the folders it lives in: "GuestLoginStartupStep".
QString ShortTypeName(const std::type_info& type);
