/*
 * Keeps the rows of both teams in step with the match's player lists. Slots are the common key:
 * the row at an index shows the man at the same index of that side's list. Reveal adds rows one at
 * a time, Bind fills one from the current data, and goals, injuries and cards then touch just the
 * rows concerned. A changed line-up is built asynchronously and given to the orchestrator before
 * its rows are bound, because Bind reads the list from there. Ratings go through the ticker, which
 * knows each man by the key from ManAt.
 */
#include "ui/match/hud/HUDRoster.h"

#include "simulation/match/MatchOrchestrator.h"
#include "ui/match/hud/HUDPageView.h"

Possession HUDRoster::UserSide() const
{
    return orchestrator.UserIsHome() ? Possession::Home : Possession::Away;
}

const MatchPlayers& HUDRoster::PlayersOf(Possession side) const
{
    return side == Possession::Home ? orchestrator.HomePlayers() : orchestrator.AwayPlayers();
}

void HUDRoster::Clear()
{
    // The columns point at rows that the view is about to deactivate, so they are forgotten first;
    // the next Reveal starts at slot 0 again.
    for (Column& column : columns)
        column = {};
    view->ClearPlayers();
}

void HUDRoster::Reveal(Possession side)
{
    Column& column = ColumnOf(side);
    if (column.revealed >= int(PlayersOf(side).size()))
        return;
    // The count before the increment is the new slot: with eleven men the eleventh call fills slot
    // 10, and a twelfth returns above.
    const int slot = column.revealed++;
    Hud::PlayerElement* row = view->RequestPlayer(side);
    // A null row is stored too. Without it, later rows would slide down one index and show the
    // wrong men.
    column.rows.push_back(row);
    if (!row)
        return;
    // Filled before the intro, so the row comes in with its man's data already on it.
    Bind(side, slot);
    row->PlayIntro(side == Possession::Home);
}

// Each pass raises the count even when the view gives no row, so the loop ends.
void HUDRoster::RevealTheRest()
{
    for (const Possession side : {Possession::Home, Possession::Away})
        while (ColumnOf(side).revealed < int(PlayersOf(side).size()))
            Reveal(side);
}

// The user's man is known by his card and keeps his key when he changes slot; an opponent is known
// by his slot. Card 57 in slot 3 gives 57 on the user's side, and slot 3 gives 3 on the other.
PlayerRatingTicker::Man HUDRoster::ManAt(Possession side, int slot) const
{
    // Opponents have no cards.
    return {side, side == UserSide() ? PlayersOf(side)[std::size_t(slot)]->CardId : slot};
}

// Does nothing for a slot that isn't revealed, isn't in the list or has no row, so callers may
// pass every slot of a list.
void HUDRoster::Bind(Possession side, int slot)
{
    const Column& column = ColumnOf(side);
    const MatchPlayers& players = PlayersOf(side);
    if (slot >= int(column.rows.size()) || slot >= int(players.size()) || !column.rows[std::size_t(slot)])
        return;
    Hud::PlayerElement& row = *column.rows[std::size_t(slot)];
    const MatchPlayer& player = *players[std::size_t(slot)];
    row.SetName(player.Name);
    row.SetPosition(player.Position);
    row.SetGoals(player.Goals);
    row.SetAssists(player.Assists);
    row.SetIsCaptain(player.IsCaptain);
    row.SetIsSubstitute(player.IsSubstitute);
    std::optional<int> rating;
    if (side == UserSide())
    {
        ApplyMatchState(row, player.CardId);
        rating = match.TryGetRatingForCard(player.CardId);
    }
    else
    {
        // Rows are pooled, so an opponent's marks are cleared outright rather than left as they
        // were.
        row.SetInjury(PlayerInjuryLevel::None);
        row.SetCardState(MatchCardState::None);
        row.SetAlert(false);
    }
    // The match's rating for the card wins where there is one: 7 there and 6 on the player binds
    // 7. Opponents go by the player's own.
    ratings.Bind(ManAt(side, slot), rating.value_or(player.Rating), &row);
}

void HUDRoster::ApplyMatchState(Hud::PlayerElement& row, int cardId) const
{
    const PlayerInjuryLevel injury = match.InjuryFor(cardId);
    const MatchCardState card = match.CardStateFor(cardId);
    row.SetInjury(injury);
    row.SetCardState(card);
    // Only a red card or a severe injury raises the alert; anything milder shows its icon alone.
    row.SetAlert(card == MatchCardState::Red || injury == PlayerInjuryLevel::Severe);
}

void HUDRoster::ShowStateOf(int cardId)
{
    const MatchPlayers& players = orchestrator.UserPlayers();
    const Column& column = ColumnOf(UserSide());
    // While men are still walking on there are fewer rows than players, hence the smaller of the
    // two sizes.
    for (std::size_t slot = 0; slot < std::min(column.rows.size(), players.size()); ++slot)
        if (column.rows[slot] && players[slot]->CardId == cardId)
            ApplyMatchState(*column.rows[slot], cardId);
}

void HUDRoster::ShowGoal(const MatchGoal& goal)
{
    const MatchPlayers& players = PlayersOf(goal.Team);
    const Column& column = ColumnOf(goal.Team);
    for (std::size_t slot = 0; slot < std::min(column.rows.size(), players.size()); ++slot)
    {
        const MatchPlayerPointer& player = players[slot];
        if (!column.rows[slot] || (player != goal.Scorer && player != goal.Assist))
            continue;
        column.rows[slot]->SetGoals(player->Goals);
        column.rows[slot]->SetAssists(player->Assists);
    }
    // Boosts look in the player list, not among the rows, so a man whose row isn't there yet is
    // still boosted.
    Boost(goal.Team, goal.Scorer);
    Boost(goal.Team, goal.Assist);
}

// A null man, or one who isn't in this side's list, is passed over.
void HUDRoster::Boost(Possession side, const MatchPlayerPointer& player)
{
    const MatchPlayers& players = PlayersOf(side);
    const auto found = std::ranges::find(players, player);
    if (player && found != players.end())
        ratings.Boost(ManAt(side, int(found - players.begin())));
}

void HUDRoster::Complete()
{
    // The server's ratings may have come since the rows were filled, or a score for which nobody has scored.
    for (const Possession side : {Possession::Home, Possession::Away})
        for (int slot = 0; slot < int(ColumnOf(side).rows.size()); ++slot)
            Bind(side, slot);
    // Comes after the binding, so the ticker completes with the latest ratings.
    ratings.CompleteAll();
}

// After a change of the line-up.

Task<MatchPlayers> HUDRoster::BuildUserPlayersAsync(Until half)
{
    // Only builds the list; the callers give it to the orchestrator, which until then still holds
    // the former men for the comparison below.
    const std::vector<MatchPlayerData> eleven = co_await match.BuildCurrentUserXiPlayersAsync(half);
    MatchPlayers players = setupFactory.BuildMatchPlayers(eleven);
    // Whoever stays keeps what he has done.
    for (const MatchPlayerPointer& player : players)
        for (const MatchPlayerPointer& before : orchestrator.UserPlayers())
            if (before->CardId == player->CardId)
            {
                // The factory's players are new objects, so goals and assists are carried over by
                // card. The rating needs no copy, as Bind asks the match for it.
                player->Goals = before->Goals;
                player->Assists = before->Assists;
                break;
            }
    co_return players;
}

Task<> HUDRoster::RefreshAsync(CancellationToken half)
{
    const MatchPlayers players = co_await BuildUserPlayersAsync(half);
    // Must precede the binding, or the rows would be filled from the former list.
    orchestrator.SetUserPlayers(players);
    ratings.BeginRebind(UserSide());
    for (std::size_t slot = 0; slot < players.size(); ++slot)
        Bind(UserSide(), int(slot));
    ratings.EndRebind();
}

Task<HUDRoster::Slots> HUDRoster::ApplyAsync(CancellationToken half)
{
    const MatchPlayers players = co_await BuildUserPlayersAsync(half);
    // Copied before SetUserPlayers replaces the list, as both loops below compare against it.
    const MatchPlayers before = orchestrator.UserPlayers();
    Slots changed;
    // Cards 10, 11, 12 becoming 10, 14, 12 give slot 1, and 11 leaves the ticker. Becoming 10, 12,
    // 11 they give slots 1 and 2, and nobody is removed.
    for (std::size_t slot = 0; slot < players.size(); ++slot)
        if (slot >= before.size() || before[slot]->CardId != players[slot]->CardId)
            changed.push_back(int(slot));
    for (const MatchPlayerPointer& player : before)
        if (std::ranges::find(players, player->CardId, &MatchPlayer::CardId) == players.end())
            ratings.Remove({UserSide(), player->CardId});
    orchestrator.SetUserPlayers(players);
    co_return changed;
}

// The slots are taken by value, so they live on in the coroutine across its waits.
Task<> HUDRoster::ShowOneByOneAsync(Slots slots, Until half)
{
    if (slots.empty())
        co_return;
    logger.Info(QStringLiteral("[HUD] skip: showing %1 substitution(s) one by one, %2s apart")
                    .arg(slots.size())
                    .arg(SkipSubstitutionIntervalSeconds));
    for (const int slot : slots)
    {
        // The wait comes before each man, the first included: three slots change at about 0.4, 0.8
        // and 1.2 seconds.
        co_await FrameLoop::Current().Delay(SkipSubstitutionIntervalSeconds, half);
        Bind(UserSide(), slot);
    }
}
