#pragma once

#include "engine/tasks/Task.h"
#include "simulation/match/MatchSetup.h"
#include "ui/match/hud/PlayerRatingTicker.h"

class HUDPageView;
class IRestLogger;
class MatchOrchestrator;
class MatchService;
class MatchSetupFactory;

/// Both elevens under the pitch: a row for each man, with what he has done, what has happened to him, and how he does.
class HUDRoster
{
public:
    static constexpr double SkipSubstitutionIntervalSeconds = 0.4;
    using Slots = std::vector<int>;

    HUDRoster(MatchOrchestrator& orchestrator, MatchService& match, MatchSetupFactory& setupFactory, IRandom& random,
              IRestLogger& logger)
        : orchestrator(orchestrator), match(match), setupFactory(setupFactory), logger(logger), ratings(random)
    {
    }
    ~HUDRoster() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// Once, before anything is shown.
    void ShowIn(HUDPageView& page) { view = &page; }
    PlayerRatingTicker& Ratings() { return ratings; }
    Possession UserSide() const;

    void Clear();
    /// The next man of this side walks on.
    void Reveal(Possession side);
    /// Whoever left the match in the first half doesn't walk on for the second, and is on the list all the same.
    void RevealTheRest();
    void ShowGoal(const MatchGoal& goal);
    /// What has happened to one of the user's men.
    void ShowStateOf(int cardId);
    /// As the match has ended.
    void Complete();

    // After a change of the line-up. The pitch knows of it too.
    Task<> RefreshAsync(CancellationToken half);
    /// Tells who is new, without showing it yet.
    Task<Slots> ApplyAsync(CancellationToken half);
    Task<> ShowOneByOneAsync(Slots slots, Until half);

private:
    struct Column
    {
        std::vector<Hud::PlayerElement*> rows; // by slot; null where the view gave none
        int revealed = 0;
    };
    Column& ColumnOf(Possession side) { return columns[std::size_t(side)]; }
    const MatchPlayers& PlayersOf(Possession side) const;
    PlayerRatingTicker::Man ManAt(Possession side, int slot) const;
    void Bind(Possession side, int slot);
    void ApplyMatchState(Hud::PlayerElement& row, int cardId) const;
    void Boost(Possession side, const MatchPlayerPointer& player);
    Task<MatchPlayers> BuildUserPlayersAsync(Until half);

    MatchOrchestrator& orchestrator;
    MatchService& match;
    MatchSetupFactory& setupFactory;
    IRestLogger& logger;
    HUDPageView* view = nullptr;
    PlayerRatingTicker ratings;
    Column columns[2];
    CancellationSource life;
};
