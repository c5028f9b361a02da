/*
 * Turns each log call into one entry of a list, with the level as its first word, so that a test
 * can search what was logged. The overloads that take an exception add its description after a
 * line break, within the same entry.
 */
#pragma once

#include "engine/log/EngineLog.h"
#include "engine/log/IRestLogger.h"

#include <QStringList>

/// Keeps every line as "level message", for example "warn [Audio] no clip".
class FakeLogger : public IRestLogger
{
public:
    QStringList lines;

    void Debug(const QString& message) override { lines << "debug " + message; }
    void Info(const QString& message) override { lines << "info " + message; }
    void Warn(const QString& message) override { lines << "warn " + message; }
    void Warn(const std::exception_ptr& e, const QString& message) override
    {
        lines << "warn " + message + "\n" + Describe(e);
    }
    void Error(const QString& message) override { lines << "error " + message; }
    void Error(const std::exception_ptr& e, const QString& message) override
    {
        lines << "error " + message + "\n" + Describe(e);
    }

    // Looks for the part anywhere in an entry and minds the case, so "warn" also finds an error
    // whose text has that word. An entry that holds the part twice counts once.
    int Count(const QString& part) const { return int(lines.filter(part).size()); }
};
