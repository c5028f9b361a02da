#pragma once

#include "server/errors/Result.h"

/// What a log says of an error: "failed (key=common.not_found, msg=no such thing)".
inline QString KeyAndMessage(const GameServerError& error)
{
    return "(key=" + error.Key + ", msg=" + error.DebugMessage + ")";
}
