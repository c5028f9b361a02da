#pragma once

#include "engine/log/EngineLog.h"

/// Runs what must not harm its caller. An error becomes a line in the log: "{complaint()}: {its message}".
template <class Work, class Complaint>
bool Guarded(Work work, Complaint complaint)
{
    try
    {
        work();
        return true;
    }
    catch (const std::exception& e)
    {
        EngineLog::Error(complaint() + QStringLiteral(": ") + QString::fromUtf8(e.what()));
        return false;
    }
}
