/*
 * Builds a club's team from the catalogue: its cards are dressed as owned ones, so that the search
 * for the best line-up can take them, and the chosen ids lead back to the catalogue.
 */
#include "localserver/league/Opponent.h"

#include "localserver/world/LineUp.h"

const Opponent& Opponent::Of(int club)
{
    // Callers keep references to the entries; a map leaves them valid when others are added.
    static std::map<int, Opponent> known; // Looking for the best eleven takes a moment.
    if (const auto found = known.find(club); found != known.end())
        return found->second;

    // The index picks the formation, so a club keeps it: club 6 leaves 2 and gets 7.
    constexpr int formations[] = {5, 6, 7, 8}; // those that a club's twelve men can fill
    Opponent team{&Catalogue::Get().clubs.at(std::size_t(club)), formations[std::size_t(club) % std::size(formations)]};
    std::vector<OwnedCard> men;
    for (const CatalogueCard& card : Catalogue::Get().cards)
        if (card.club == club)
        {
            OwnedCard man{};
            man.id = card.id;
            man.player = &card;
            man.rank = 1;
            man.contract = 1;
            men.push_back(man);
        }
    const LineUp best = LineUp::Best(men, SlotsOf(team.formation), 0);
    for (const int card : best.cards)
        team.eleven.push_back(Catalogue::Get().Find(card));
    team.strength = best.score;
    return known.emplace(club, std::move(team)).first->second;
}
