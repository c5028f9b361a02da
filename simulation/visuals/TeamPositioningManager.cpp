/*
 * Walks a team on, keeps its men matched to the slots of the formation, exchanges single men
 * during play and walks the others off at the end. SetupPlayersAsync stores the formation, which
 * later calls index by slot. A man sent off passes from `players` to `departures`, so methods that
 * search or tick `players` no longer meet him. `walks` holds the moves of entrance and exit, and
 * the tasks for those wait until none of them runs. `hasLeft` shuts out new formations and
 * substitutes from an exit until the next setup.
 */
#include "simulation/visuals/TeamPositioningManager.h"

#include "engine/frames/FrameLoop.h"
#include "simulation/visuals/brains/PlayerBrainContext.h"
#include "simulation/visuals/planning/EngagementSelector.h"

#include <algorithm>
#include <numeric>

namespace {
// The teams come from below the pitch, side by side, and leave the same way.
QPointF Door(FieldSide side)
{
    return {side == FieldSide::Left ? -3.0 : 3.0, -42};
}
QPointF Mouth(FieldSide side)
{
    return {Door(side).x(), -33};
}

/// Beside that place, beyond the nearer touchline.
QPointF BesidePitch(QPointF place)
{
    // A place with y of exactly 0 goes to the negative side.
    const double y = PitchMeasures::Width / 2 + TeamPositioningManager::DEPART_PAST_TOUCHLINE;
    return {place.x(), place.y() > 0 ? y : -y};
}

bool ComesBefore(const FormationSlot& a, const FormationSlot& b)
{
    return std::pair(a.Y, a.X) < std::pair(b.Y, b.X);
}
}

// Null when nobody holds the slot, which is also so as soon as its man has been sent off.
PlayerPointer TeamPositioningManager::FindBySlot(int slot) const
{
    const auto found =
        std::ranges::find_if(players, [&](const PlayerPointer& player) { return player->SlotIndex == slot; });
    return found == players.end() ? nullptr : *found;
}

QPointF TeamPositioningManager::GetSlotPosition(int slot) const
{
    constexpr double wholeLength = 2.5; // A formation stands in its own half.
    const FormationSlot& place = formation.Slots.at(std::size_t(slot));
    // Y of 0 gives -0.5 lengths, the own goal line; Y of 1 gives 1 / 2.5 - 0.5 = -0.1, still short
    // of halfway. X of 0.5 is the middle.
    const QPointF spot(PitchMeasures::Length * (place.Y / wholeLength - 0.5), PitchMeasures::Width * (place.X - 0.5));
    // Negating both coordinates turns the formation by half a circle, so a left back is still on
    // his own left.
    return side == FieldSide::Left ? spot : -spot;
}

PlayerPointer TeamPositioningManager::MakePlayer(int slot, QPointF place)
{
    // `made` is not reset with the team, so a substitute or a second line-up gets fresh ids.
    const auto player = std::make_shared<PlayerAIController>(2 * ++made + int(side), place, brains);
    player->SlotIndex = slot;
    players.push_back(player);
    return player;
}

void TeamPositioningManager::AssignSlots()
{
    std::vector<int> order(formation.Slots.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, [this](int a, int b) {
        return ComesBefore(formation.Slots[std::size_t(a)], formation.Slots[std::size_t(b)]);
    });
    for (const PlayerPointer& player : players)
    {
        player->Number = 1 + int(std::ranges::find(order, player->SlotIndex) - order.begin());
        player->UpdateStartingPosition(GetSlotPosition(player->SlotIndex));
        const FormationSlot& slot = formation.Slots[std::size_t(player->SlotIndex)];
        player->SetupBrain(PlayerRoleMapper::FromPositionCode(slot.Code), side);
    }
    // Has to follow the loop, because it looks at the roles just given.
    ApplyGoalkeeperCover();
}

// Does nothing while somebody has the goalkeeper's role or if the formation has no such slot.
// Otherwise the deepest man takes over role and spot but keeps his own slot and number, so that
// the next AssignSlots can put him back.
void TeamPositioningManager::ApplyGoalkeeperCover()
{
    const auto isGoalkeeper = [](const PlayerPointer& player) { return player->Role() == PlayerRole::Goalkeeper; };
    const auto goal = std::ranges::find(formation.Slots, PositionCode::GK, &FormationSlot::Code);
    if (players.empty() || goal == formation.Slots.end() || std::ranges::any_of(players, isGoalkeeper))
        return;
    const PlayerPointer& deepest =
        *std::ranges::min_element(players, ComesBefore, [this](const PlayerPointer& player) -> const FormationSlot& {
            return formation.Slots[std::size_t(player->SlotIndex)];
        });
    deepest->SetupBrain(PlayerRole::Goalkeeper, side);
    deepest->UpdateStartingPosition(GetSlotPosition(int(goal - formation.Slots.begin())));
}

Task<> TeamPositioningManager::SetupPlayersAsync(FormationModel newFormation, std::vector<int> excludedSlots,
                                                 double speedMultiplier, CancellationToken token)
{
    DestroyPlayers();
    hasLeft = false;
    walkSpeed = speedMultiplier > 0 ? speedMultiplier : 1;
    formation = std::move(newFormation);
    for (int slot = 0; slot < int(formation.Slots.size()); ++slot)
        if (std::ranges::find(excludedSlots, slot) == excludedSlots.end())
            MakePlayer(slot, Door(side));
    // Needs the men made above, and must come before the walks, whose second leg leads to the
    // spots set here.
    AssignSlots();
    for (std::size_t i = 0; i < players.size(); ++i)
    {
        PlayerAIController* player = players[i].get();
        // The first leg ends at the mouth. Its completion stores the second leg under the same
        // key, which is how the wait below covers both. The eleventh man has a delay of 10 * 0.25
        // = 2.5 seconds.
        walks[player] = player->SetPath({Mouth(side)}, playersEntranceSpeed)
                            .SetDelay(playersEntranceDistance * double(i))
                            .SetTimeScale(walkSpeed)
                            .OnStart([this] { PlayerEntered.Raise(); })
                            .OnComplete([this, player] { WalkToSpot(*player); });
    }
    return AllWalksEnded(std::move(token));
}

// Reads the spot when the leg begins, so a formation changed during the first leg still counts.
void TeamPositioningManager::WalkToSpot(PlayerAIController& player)
{
    walks[&player] = player.MoveAtSpeed(player.StartingPosition(), playersEntranceSpeed).SetTimeScale(walkSpeed);
}

bool TeamPositioningManager::IsWalking(const PlayerAIController& player) const
{
    // Finished walks stay in the map; an entry alone does not mean that he is moving.
    const auto walk = walks.find(&player);
    return walk != walks.end() && walk->second.IsRunning();
}

// Looks at the map anew at each check, so walks that replace others are waited for, and an empty
// map ends the wait. The condition holds `this`, so the manager has to outlive it.
Task<> TeamPositioningManager::AllWalksEnded(CancellationToken token) const
{
    return FrameLoop::Current().WaitUntil(
        [this] { return std::ranges::none_of(walks, [](const auto& walk) { return walk.second.IsRunning(); }); },
        std::move(token));
}

void TeamPositioningManager::SetEntranceSpeedMultiplier(double multiplier)
{
    // Kept for second legs that have yet to begin; the loop changes those under way. Zero or less
    // counts as normal speed.
    walkSpeed = multiplier > 0 ? multiplier : 1;
    for (auto& [player, walk] : walks)
        walk.SetTimeScale(walkSpeed);
}

// The number of slots must stay the same, since the men keep their slot indices and these have to
// fit the new formation.
Task<> TeamPositioningManager::RepositionPlayersAsync(FormationModel newFormation, CancellationToken token)
{
    // After the half, men would run back onto the empty pitch; the next one begins with the new formation anyway.
    if (hasLeft || formation.Slots.empty() || newFormation.Slots.size() != formation.Slots.size())
        return Done();
    formation = std::move(newFormation);
    AssignSlots();
    for (const PlayerPointer& player : players)
    {
        if (IsWalking(*player))
        {
            // Whoever is not on the pitch yet keeps his present walk; one still on his first leg
            // gets the new spot when that ends.
            if (PitchGeometry::Field().contains(player->Position()))
                WalkToSpot(*player);
        }
        else if (player != brains.Carrier() && !player->IsLeaving)
        {
            // From a celebration the way is long.
            const double run = Distance(player->Position(), player->StartingPosition()) /
                               (2 * player->PlayerRunSpeed() * std::max(brains.MatchSpeed(), 1.0));
            // With a run speed of 8 at match speed 1, 48 units take 48 / 16 = 3 seconds, while 4
            // units would take 0.25 and are stretched to 0.6.
            player->MoveTo(player->StartingPosition(), std::max(repositionDuration, run));
        }
    }
    // Does not wait for the long runs: the task ends after the fixed time even if somebody is
    // still on his way.
    return FrameLoop::Current().Delay(repositionDuration, std::move(token));
}

MatchExitHandle TeamPositioningManager::ExitPlayers(double speedMultiplier, CancellationToken token)
{
    hasLeft = true;
    // Without this, a man sent off after the exit has begun could still bring on his substitute.
    awaitedSlots.clear();
    walks.clear();
    walkSpeed = speedMultiplier > 0 ? speedMultiplier : 1;
    PlayerList queue = players;
    // The nearest to the mouth goes first and has the shortest wait.
    std::ranges::stable_sort(queue, {},
                             [this](const PlayerPointer& player) { return Distance(player->Position(), Mouth(side)); });
    double longest = 0;
    for (std::size_t i = 0; i < queue.size(); ++i)
    {
        const double wait = playersExitDistance * double(i);
        const double way = Distance(queue[i]->Position(), Mouth(side)) + Distance(Mouth(side), Door(side));
        // The third man waits 0.2 seconds; with 40 units to go he needs 1.2 in all, or 0.6 at a
        // multiplier of 2. The length handed back is not corrected if the multiplier changes
        // later.
        longest = std::max(longest, wait + way / playersExitSpeed);
        walks[queue[i].get()] =
            queue[i]->SetPath({Mouth(side), Door(side)}, playersExitSpeed).SetDelay(wait).SetTimeScale(walkSpeed);
    }
    return {float(longest / walkSpeed), AllWalksEnded(std::move(token))}; // With nobody left it has ended already.
}

bool TeamPositioningManager::SendOff(int slot, double walkSeconds)
{
    const PlayerPointer player = FindBySlot(slot);
    if (!player)
        return false;
    // The local pointer keeps him alive. He must be out of the list before the cover is chosen and
    // before SpawnPlayer, which refuses an occupied slot.
    std::erase(players, player);
    player->StopBrain();
    const QPointF target = BesidePitch(player->Position());
    const double speed =
        DeparturePace::OnScreenSpeed(Distance(player->Position(), target), walkSeconds, player->PlayerWalkSpeed(),
                                     player->PlayerRunSpeed(), brains.MatchSpeed());
    // The match speed is stored with the walk because RescaleDepartures measures later speeds
    // against it.
    departures.push_back({player, player->MoveAtSpeed(target, speed), brains.MatchSpeed()});
    ApplyGoalkeeperCover();
    if (awaitedSlots.erase(slot) && SpawnPlayer(slot))
        AssignSlots();
    return true;
}

// Waiting substitutes count as coming. A slot named twice counts once: the set rejects the second
// entry, and SpawnPlayer finds the slot taken.
int TeamPositioningManager::SendOnMany(const std::vector<int>& slots)
{
    if (hasLeft)
        return 0;
    int awaited = 0;
    int spawned = 0;
    for (const int slot : slots)
    {
        const PlayerPointer former = FindBySlot(slot);
        // The pages may be quicker than a hurt man, who still stands there.
        if (former && former->IsLeaving)
            awaited += int(awaitedSlots.insert(slot).second);
        else
            spawned += int(SpawnPlayer(slot));
    }
    if (spawned > 0)
        AssignSlots();
    return awaited + spawned;
}

// Leaves number, role and starting position unset, so callers must run AssignSlots after a
// success.
bool TeamPositioningManager::SpawnPlayer(int slot)
{
    if (slot < 0 || slot >= int(formation.Slots.size()) || FindBySlot(slot))
        return false;
    const QPointF spot = GetSlotPosition(slot);
    const PlayerPointer player = MakePlayer(slot, BesidePitch(spot));
    // A match slower than normal does not slow him down; a faster one speeds him up.
    player->MoveAtSpeed(spot, std::max(brains.MatchSpeed(), 1.0) * player->PlayerRunSpeed());
    return true;
}

void TeamPositioningManager::Tick()
{
    // Drops this team's hold on men who have arrived. Those still walking get no Tick, so they do
    // not think.
    std::erase_if(departures, [](const Departure& departure) { return !departure.Walk.IsRunning(); });
    for (const PlayerPointer& player : players)
        player->Tick();
}

void TeamPositioningManager::RescaleDepartures(double matchSpeed)
{
    // A walk made at match speed 2 runs at time scale 2 when the match goes to 4. One made at 0
    // has no ratio and keeps its pace.
    for (Departure& departure : departures)
        if (departure.MatchSpeed > 0)
            departure.Walk.SetTimeScale(matchSpeed / departure.MatchSpeed);
}

void TeamPositioningManager::DestroyPlayers()
{
    // Somebody may still hold a man who has gone; he must not go on walking.
    for (const PlayerPointer& player : players)
        player->Freeze();
    for (const Departure& departure : departures)
        departure.Player->Freeze();
    // Until the next setup, SendOnMany and RepositionPlayersAsync do nothing.
    hasLeft = true;
    players.clear();
    departures.clear();
    walks.clear();
    awaitedSlots.clear();
}
