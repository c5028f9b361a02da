#pragma once

#include <QByteArray>

/// Whether brackets stand in more brackets than that. Reading those holds up the whole game, or ends its memory.
bool IsNestedBeyond(int most, const QByteArray& text);
