#pragma once

#include <QString>

/// This machine, by a name that only the game knows: its own id would tell one player apart in every program that he
/// uses. "n/a" when it has none.
QString DeviceUniqueIdentifier();
