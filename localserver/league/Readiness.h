#pragma once

#include "localserver/world/Club.h"

/// What stands between the caller's eleven and its next match. The check before a match and its start both ask here, so
/// that nobody is told to start and then refused.
class Readiness
{
public:
    explicit Readiness(Call& call);
    /// The key of the refusal; null when the eleven may play.
    const char* Barrier() const;
    /// For the page before the match.
    Json Describe(Call& call) const;
    /// Makes the hurt or the tired fit, for what each of them would cost alone.
    void Heal(Call& call) const;
    void Rest(Call& call) const;

private:
    bool tires;
    int starters = 0;
    int outOfPosition = 0;
    bool isSuspended = false;
    bool isWithoutContract = false;
    bool isExhausted = false;
    std::vector<OwnedCard> hurt; // severely
    std::vector<OwnedCard> tired;
    std::vector<int> suspended; // on the bench too
};
