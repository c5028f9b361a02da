/*
 * Looks up the word for a rank in a fixed table and falls back to digits outside it.
 */
#include "foundation/widgets/PersianRankOrdinal.h"

#include <iterator>

QString PersianRankOrdinal::ToOrdinal(int rank)
{
    static const char* const ordinals[] = {"اول",     "دوم",     "سوم",   "چهارم",  "پنجم",    "ششم",    "هفتم",
                                           "هشتم",    "نهم",     "دهم",   "یازدهم", "دوازدهم", "سیزدهم", "چهاردهم",
                                           "پانزدهم", "شانزدهم", "هفدهم", "هجدهم",  "نوزدهم",  "بیستم"};
    // The bound follows the table's length: 20 gives its last word, 21 gives "21".
    if (rank < 1 || rank > int(std::size(ordinals)))
        return QString::number(rank);
    return QString::fromUtf8(ordinals[rank - 1]);
}
