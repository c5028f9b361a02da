/*
 * Sends log lines to a replaceable sink, or to the console while there is none, and turns types
 * and exceptions into text.
 */
#include "engine/log/EngineLog.h"

#include <cxxabi.h>

#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <typeinfo>
#include <utility>

namespace {
// Any thread may write a line.
std::mutex guard;
EngineLog::Sink current;
}

void EngineLog::Write(LogChannel channel, const QString& line)
{
    // The sink is called as a copy, outside the lock: the mutex is not recursive, so a sink that
    // writes a line itself would otherwise block.
    Sink sink;
    {
        const std::lock_guard lock(guard);
        sink = current;
    }
    if (sink)
        return sink(channel, line);
    std::fprintf(channel == LogChannel::Plain ? stdout : stderr, "%s\n", qUtf8Printable(line));
    std::fflush(channel == LogChannel::Plain ? stdout : stderr);
}

EngineLog::Sink EngineLog::Replace(Sink sink)
{
    const std::lock_guard lock(guard);
    return std::exchange(current, std::move(sink));
}

QString TypeName(const std::type_info& type)
{
    int status = 0;
    // The readable name is allocated with malloc, hence the free below; on failure the raw name
    // serves.
    char* name = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    const QString readable = QString::fromUtf8(status == 0 ? name : type.name());
    std::free(name);
    return readable;
}

QString Describe(const std::exception_ptr& error)
{
    if (!error)
        return {};
    try
    {
        std::rethrow_exception(error);
    }
    catch (const std::exception& e)
    {
        return TypeName(typeid(e)) + QStringLiteral(": ") + QString::fromUtf8(e.what());
    }
    catch (...)
    {
        return QStringLiteral("unknown exception");
    }
}

QString ShortTypeName(const std::type_info& type)
{
    return TypeName(type).section(QStringLiteral("::"), -1);
}
