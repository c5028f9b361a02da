/*
 * Makes up a ball carrier by random draws from the side in possession and keeps him between steps,
 * so that the receiver of one pass is the owner of the next event while his side holds the ball.
 */
#include "simulation/commentary/BallCarrierTracker.h"

#include <algorithm>

void BallCarrierTracker::Configure(MatchPlayers homePlayers, MatchPlayers awayPlayers)
{
    home = std::move(homePlayers);
    away = std::move(awayPlayers);
    possession.reset();
    carrier = owner = receiver = nullptr;
}

void BallCarrierTracker::SetSquads(MatchPlayers homePlayers, MatchPlayers awayPlayers)
{
    home = std::move(homePlayers);
    away = std::move(awayPlayers);
    const bool isStillThere = std::ranges::count(home, carrier) + std::ranges::count(away, carrier) > 0;
    // Owner and receiver stay, since they belong to the latest step; the next Advance draws a new
    // carrier.
    if (!isStillThere)
        carrier = nullptr;
}

void BallCarrierTracker::Advance(CommentaryEventType type, Possession side)
{
    const MatchPlayers& squad = side == Possession::Home ? home : away;
    // A side that has just won the ball has no passer yet, so even a pass leaves owner and
    // receiver the same man here.
    if (possession != side || !carrier)
    {
        possession = side;
        carrier = owner = receiver = PickRandom(squad, nullptr);
        return;
    }
    owner = receiver = carrier;
    if (type != CommentaryEventType::Pass)
        return;
    // Without a team-mate to pass to, the draw gives null and the owner remains his own receiver.
    if (const MatchPlayerPointer picked = PickRandom(squad, carrier))
        carrier = receiver = picked;
}

MatchPlayerPointer BallCarrierTracker::PickRandom(const MatchPlayers& squad, const MatchPlayerPointer& excluded)
{
    if (squad.empty() || (squad.size() == 1 && squad.front() == excluded))
        return nullptr;
    constexpr int draws = 8;
    for (int i = 0; i < draws; ++i)
        if (const MatchPlayerPointer& drawn = random.Pick(squad); drawn != excluded)
            return drawn;
    // After eight unlucky draws an end of the list is taken, so the search can't run on forever.
    return squad.front() != excluded ? squad.front() : squad.back();
}
