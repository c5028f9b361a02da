#pragma once

#include <QSize>
#include <QtGlobal>

/// The usual phone's screen, or that of another by TOLVAR_WIDTH and TOLVAR_HEIGHT.
inline QSize PhoneSize()
{
    const auto set = [](const char* name, int usual) {
        const int value = qEnvironmentVariableIntValue(name);
        return value > 0 ? value : usual;
    };
    const int width = set("TOLVAR_WIDTH", 900);
    return {width, set("TOLVAR_HEIGHT", width * 13 / 6)};
}
