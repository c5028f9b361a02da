#pragma once

#include "engine/random/Random.h"
#include "simulation/commentary/CommentaryMap.h"
#include "simulation/match/MatchSetup.h"

#include <optional>

/// The engine knows sides, not players. This makes up who has the ball, so that one pass follows from another.
class BallCarrierTracker
{
public:
    explicit BallCarrierTracker(IRandom& random) : random(random) {}

    void Configure(MatchPlayers homePlayers, MatchPlayers awayPlayers);
    /// Changes who may have the ball, in the middle of play.
    void SetSquads(MatchPlayers homePlayers, MatchPlayers awayPlayers);
    void Advance(CommentaryEventType type, Possession possession);

    /// Of the latest step; null without players.
    const MatchPlayerPointer& Owner() const { return owner; }
    const MatchPlayerPointer& Receiver() const { return receiver; }

private:
    MatchPlayerPointer PickRandom(const MatchPlayers& squad, const MatchPlayerPointer& excluded);

    IRandom& random;
    MatchPlayers home;
    MatchPlayers away;
    std::optional<Possession> possession;
    MatchPlayerPointer carrier;
    MatchPlayerPointer owner;
    MatchPlayerPointer receiver;
};
