#pragma once

#include "engine/log/EngineLog.h"

#include <QStringList>

/// Everything written to the engine's log while this lives, as "plain …", "warning …", "error …".
class LogCapture
{
public:
    LogCapture()
        : former(EngineLog::Replace([this](LogChannel channel, const QString& line) {
              static const char* const names[] = {"plain ", "warning ", "error "};
              lines << names[int(channel)] + line;
          }))
    {
    }
    ~LogCapture() { EngineLog::Replace(former); }

    QStringList lines;

private:
    EngineLog::Sink former;
};
