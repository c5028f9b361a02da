#pragma once

#include <QString>

/// A place in a table, in words.
class PersianRankOrdinal
{
public:
    /// From 21 on, and below 1, in digits.
    static QString ToOrdinal(int rank);
};
