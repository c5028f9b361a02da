#include "localserver/world/LineUp.h"

LineUp LineUp::Best(const std::vector<OwnedCard>& cards, const std::vector<Place>& slots, qint64 nowMs)
{
    std::vector<const OwnedCard*> men;
    for (const OwnedCard& card : cards)
        if (card.MayBePicked(nowMs))
            men.push_back(&card);
    const auto captain = std::ranges::find_if(men, &OwnedCard::isCaptain);
    const bool hasCaptain = captain != men.end();
    if (hasCaptain)
        std::iter_swap(men.begin(), captain);

    // The men pass by one after another, and every set of filled slots keeps the best sum that it was reached with.
    constexpr int unreached = -1;
    const std::size_t sets = std::size_t(1) << slots.size();
    std::vector<int> best(sets, unreached);
    best[0] = 0;
    std::vector<std::vector<signed char>> joined(men.size()); // by set: the slot that this man filled last, or -1
    for (std::size_t c = 0; c < men.size(); ++c)
    {
        joined[c].assign(sets, -1);
        std::vector<int> scores;
        for (const Place slot : slots)
            scores.push_back(men[c]->ScoreIn(slot));
        // From large to small, so that nobody plays twice.
        for (std::size_t set = sets; set-- > 1;)
            for (std::size_t slot = 0; slot < slots.size(); ++slot)
            {
                const std::size_t bit = std::size_t(1) << slot;
                if (!(set & bit) || best[set ^ bit] == unreached || best[set ^ bit] + scores[slot] <= best[set])
                    continue;
                best[set] = best[set ^ bit] + scores[slot];
                joined[c][set] = static_cast<signed char>(slot);
            }
        if (c == 0 && hasCaptain)
            best[0] = unreached; // From here on no set goes without him.
    }
    auto set = std::size_t(std::ranges::max_element(best) - best.begin());
    LineUp lineUp{best[set], std::vector<int>(slots.size())};
    for (std::size_t c = men.size(); c-- > 0;)
        if (const int slot = joined[c][set]; slot >= 0)
        {
            lineUp.cards[std::size_t(slot)] = men[c]->id;
            set ^= std::size_t(1) << slot;
        }
    return lineUp;
}

int LineUp::ScoreOf(const std::vector<OwnedCard>& cards, const std::vector<Place>& slots)
{
    int score = 0;
    for (const OwnedCard& card : cards)
        if (card.standing == Standing::Starts && card.slot)
            score += card.ScoreIn(slots.at(std::size_t(*card.slot)));
    return score;
}
