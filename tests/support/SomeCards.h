/*
 * Derives a whole card from its number alone, so one id gives the same man in each run and saved
 * picture.
 */
#pragma once

#include "services/cards/PlayerCardModel.h"

/// Player number `id` of a made-up league: his face is one of the game's dozen.
inline PlayerCardPointer SomeCard(int id)
{
    static const char* const names[] = {"آرش کاویانی",  "سام نیک‌نژاد",
                                        "بهرام یزدانی", "کیان رستگار",
                                        "مهران دلاور",  "نیما شایسته",
                                        "پویا کرمانی",  "رهام زرین"};
    static const char* const positions[] = {"CF-M", "CMF-M", "GK", "CBL", "LMF", "RB", "RMF", "LB"};
    PlayerCardModel card;
    card.Id = id;
    card.DisplayName = QString::fromUtf8(names[id % 8]);
    // The remainder keeps the rating between 58 and 95 for ids from 0 up: id 6 gives 102 % 38 =
    // 26, so 84.
    card.BaseOverall = 58 + id * 17 % 38;
    card.PhotoUrl = QStringLiteral(":/faces/%1.svg").arg(id % 12 + 1);
    // The first position scores higher: id 2 is a GK who can also play RB.
    card.Positions.Scores = {{QString::fromLatin1(positions[id % 8]), 90},
                             {QString::fromLatin1(positions[(id + 3) % 8]), 70}};
    return std::make_shared<PlayerCardModel>(card);
}
