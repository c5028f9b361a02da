#pragma once

#include "engine/tasks/Task.h"
#include "simulation/match/IMatchFieldViewer.h"
#include "simulation/visuals/PlayerAIController.h"

#include <map>
#include <set>

/// One team on the pitch: who stands where, who comes and who goes.
class TeamPositioningManager
{
public:
    static constexpr double playersEntranceDistance = 0.25; // seconds between two who walk on
    static constexpr double playersEntranceSpeed = 16;
    static constexpr double playersExitDistance = 0.1;
    static constexpr double playersExitSpeed = 40;
    static constexpr double repositionDuration = 0.6;
    static constexpr double DEPART_PAST_TOUCHLINE = 3; // Who leaves or comes during play does so across the touchline.

    TeamPositioningManager(FieldSide side, PlayerBrainContext& brains) : side(side), brains(brains) {}
    ~TeamPositioningManager() { DestroyPlayers(); }

    Event<> PlayerEntered;

    FieldSide Side() const { return side; }
    const PlayerList& Players() const { return players; }
    /// Those who are on their way off. They take no part any more.
    template <class Action>
    void ForEachDeparting(Action action) const
    {
        for (const Departure& departure : departures)
            action(*departure.Player);
    }
    PlayerPointer FindBySlot(int slot) const;
    QPointF GetSlotPosition(int slot) const;

    /// Makes the team and walks it on; ends when everybody stands on his spot.
    Task<> SetupPlayersAsync(FormationModel newFormation, std::vector<int> excludedSlots, double speedMultiplier,
                             CancellationToken token);
    /// Of walks on and off that are under way, too.
    void SetEntranceSpeedMultiplier(double multiplier);
    /// The carrier only learns his new spot: he goes there when he has played the ball.
    Task<> RepositionPlayersAsync(FormationModel newFormation, CancellationToken token);
    MatchExitHandle ExitPlayers(double speedMultiplier, CancellationToken token);

    /// The man of that slot leaves. `walkSeconds` is the time he has; without any he runs.
    bool SendOff(int slot, double walkSeconds);
    /// Substitutes for slots whose men have gone, or are about to. How many come.
    int SendOnMany(const std::vector<int>& slots);
    void DestroyPlayers();

    /// Once a frame, before anything moves.
    void Tick();
    /// Who walks off keeps to the speed of the match.
    void RescaleDepartures(double matchSpeed);

private:
    struct Departure
    {
        PlayerPointer Player;
        Tween Walk;
        double MatchSpeed; // for which the walk was made
    };

    PlayerPointer MakePlayer(int slot, QPointF place);
    /// Numbers, spots and brains as the formation has them.
    void AssignSlots();
    void ApplyGoalkeeperCover();
    bool SpawnPlayer(int slot);
    void WalkToSpot(PlayerAIController& player);
    /// Whoever is walking on or off.
    bool IsWalking(const PlayerAIController& player) const;
    Task<> AllWalksEnded(CancellationToken token) const;

    const FieldSide side;
    PlayerBrainContext& brains;
    FormationModel formation;
    PlayerList players;
    std::vector<Departure> departures;
    std::set<int> awaitedSlots; // whose men are about to leave, and whose substitutes wait at the line
    std::map<const PlayerAIController*, Tween> walks; // on at the beginning, or off at the end
    double walkSpeed = 1;
    bool hasLeft = false; // The half is over for this team.
    int made = 0;
};
