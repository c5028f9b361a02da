#include "localserver/world/LineUp.h"

LineUp LineUp::Best(const std::vector<OwnedCard>& cards, const std::vector<Place>& slots, qint64 nowMs)
{
    // The cards pass by one after another, and every set of filled slots keeps the best sum that it was reached with.
    constexpr int unreached = -1;
    const std::size_t sets = std::size_t(1) << slots.size();
    std::vector<int> best(sets, unreached);
    best[0] = 0;
    std::vector<std::vector<signed char>> joined(cards.size()); // by set: the slot that this card filled last, or -1
    for (std::size_t c = 0; c < cards.size(); ++c)
    {
        const OwnedCard& card = cards[c];
        joined[c].assign(sets, -1);
        if (card.isRetired || card.suspension > 0 || card.contract <= 0 || (card.injury == 2 && card.IsInjured(nowMs)))
            continue;
        std::vector<int> scores;
        for (const Place slot : slots)
            scores.push_back(card.ScoreIn(slot));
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
    }
    auto set = std::size_t(std::ranges::max_element(best) - best.begin());
    LineUp lineUp{best[set], std::vector<int>(slots.size())};
    for (std::size_t c = cards.size(); c-- > 0;)
        if (const int slot = joined[c][set]; slot >= 0)
        {
            lineUp.cards[std::size_t(slot)] = cards[c].id;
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
