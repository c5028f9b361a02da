#pragma once

#include "engine/log/EngineLog.h"
#include "engine/log/IRestLogger.h"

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

/// The same in the game's own log, which writes the error behind the complaint.
template <class Work, class Complaint>
bool Guarded(IRestLogger& logger, Work work, Complaint complaint)
{
    try
    {
        work();
        return true;
    }
    catch (...)
    {
        logger.Error(std::current_exception(), complaint());
        return false;
    }
}
