#include "foundation/images/AssetCategories.h"
#include "ui/match/hud/HUDPage.h"

// Who plays, how he does, and what is told of the match.

const MatchPlayers& HUDPagePresenter::PlayersOf(Possession side) const
{
    return side == Possession::Home ? services.orchestrator.HomePlayers() : services.orchestrator.AwayPlayers();
}

void HUDPagePresenter::HandleLineupsReady(const QString& homeName, const QString& awayName)
{
    const MatchOrchestrator& match = services.orchestrator;
    HUDPageView& view = GetView();
    const bool userIsHome = match.UserIsHome();
    const QString& own = services.gameState.GetClubProfile().ClubName();
    view.SetHomeTeam(userIsHome && !own.isEmpty() ? own : homeName);
    view.SetAwayTeam(!userIsHome && !own.isEmpty() ? own : awayName);
    view.SetHomeLogo(services.match.HomeLogoUrl(), userIsHome ? AssetCategories::Logos : AssetCategories::ClubLogos);
    view.SetAwayLogo(services.match.AwayLogoUrl(), userIsHome ? AssetCategories::ClubLogos : AssetCategories::Logos);
    view.SetLeg(match.CurrentHalf() == 2 ? SecondHalfLabel : FirstHalfLabel);
    const auto [home, away] = ShownTeamColors(match);
    view.SetTeamColors(home, away);
    if (phase != MatchPhase::FastForwarding)
        ClearPlayerRows();
}

void HUDPagePresenter::ClearPlayerRows()
{
    for (Column& column : columns)
        column = {};
    GetView().ClearPlayers();
}

void HUDPagePresenter::HandlePlayerEnteredPitch(Possession side)
{
    Column& column = ColumnOf(side);
    if (column.revealed >= int(PlayersOf(side).size()))
        return;
    const int slot = column.revealed++;
    Hud::PlayerElement* row = GetView().RequestPlayer(side);
    column.rows.push_back(row);
    if (!row)
        return;
    BindPlayer(side, slot);
    row->PlayIntro(side == Possession::Home);
}

void HUDPagePresenter::RevealTheRest()
{
    for (const Possession side : {Possession::Home, Possession::Away})
        while (ColumnOf(side).revealed < int(PlayersOf(side).size()))
            HandlePlayerEnteredPitch(side);
}

PlayerRatingTicker::Man HUDPagePresenter::ManAt(Possession side, int slot) const
{
    // Opponents have no cards.
    return {side, side == UserSide() ? PlayersOf(side)[std::size_t(slot)]->CardId : slot};
}

void HUDPagePresenter::BindPlayer(Possession side, int slot)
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
        rating = services.match.TryGetRatingForCard(player.CardId);
    }
    else
    {
        row.SetInjury(PlayerInjuryLevel::None);
        row.SetCardState(MatchCardState::None);
        row.SetAlert(false);
    }
    ratingTicker.Bind(ManAt(side, slot), rating.value_or(player.Rating), &row);
}

void HUDPagePresenter::ApplyMatchState(Hud::PlayerElement& row, int cardId) const
{
    const PlayerInjuryLevel injury = services.match.InjuryFor(cardId);
    const MatchCardState card = services.match.CardStateFor(cardId);
    row.SetInjury(injury);
    row.SetCardState(card);
    row.SetAlert(card == MatchCardState::Red || injury == PlayerInjuryLevel::Severe);
}

void HUDPagePresenter::RefreshPlayerState(int cardId)
{
    const MatchPlayers& players = services.orchestrator.UserPlayers();
    const Column& column = ColumnOf(UserSide());
    for (std::size_t slot = 0; slot < std::min(column.rows.size(), players.size()); ++slot)
        if (column.rows[slot] && players[slot]->CardId == cardId)
            ApplyMatchState(*column.rows[slot], cardId);
}

// Goals and commentary.

void HUDPagePresenter::HandleGoalScored(const MatchGoal& goal)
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
    Boost(goal.Team, goal.Scorer);
    Boost(goal.Team, goal.Assist);
    if (phase == MatchPhase::FastForwarding)
        return;
    services.goalOverlayGate.NotifyShown();
    GetView().goalOverlay->Show(goal.Scorer.get(), goal.Team == UserSide(), services.banners);
    Forget(HideGoalAfterDelay(HalfToken()));
}

void HUDPagePresenter::Boost(Possession side, const MatchPlayerPointer& player)
{
    const MatchPlayers& players = PlayersOf(side);
    const auto found = std::ranges::find(players, player);
    if (player && found != players.end())
        ratingTicker.Boost(ManAt(side, int(found - players.begin())));
}

Task<> HUDPagePresenter::HideGoalAfterDelay(CancellationToken token)
{
    const int shown = ++goalsShown;
    co_await FrameLoop::Current().Delay(GoalOverlaySeconds, token);
    // Whoever closes the match has taken it away already.
    if (!token.IsCancelled() && shown == goalsShown)
        DismissGoal();
}

void HUDPagePresenter::DismissGoal()
{
    GetView().goalOverlay->Hide();
    services.goalOverlayGate.NotifyDismissed();
}

void HUDPagePresenter::HandleCommentary(const QString& line, bool isHighlight)
{
    const double now = FrameLoop::Current().GameTime();
    if (phase == MatchPhase::FastForwarding || (!isHighlight && now < commentaryBusyUntil))
        return;
    GetView().SetEventText(line, isHighlight);
    commentaryBusyUntil = now + CommentaryMinOnScreenSeconds;
}

// After a change of the line-up.

Task<MatchPlayers> HUDPagePresenter::BuildUserPlayersAsync(CancellationToken token)
{
    const std::vector<MatchPlayerData> eleven = co_await services.match.BuildCurrentUserXiPlayersAsync(token);
    token.ThrowIfCancelled();
    MatchPlayers players = services.setupFactory.BuildMatchPlayers(eleven);
    // Whoever stays keeps what he has done.
    for (const MatchPlayerPointer& player : players)
        for (const MatchPlayerPointer& before : services.orchestrator.UserPlayers())
            if (before->CardId == player->CardId)
            {
                player->Goals = before->Goals;
                player->Assists = before->Assists;
                break;
            }
    co_return players;
}

Task<> HUDPagePresenter::RefreshUserRosterAsync(CancellationToken token)
{
    const MatchPlayers players = co_await BuildUserPlayersAsync(token);
    services.orchestrator.SetUserPlayers(players);
    ratingTicker.BeginRebind(UserSide());
    for (std::size_t slot = 0; slot < players.size(); ++slot)
        BindPlayer(UserSide(), int(slot));
    ratingTicker.EndRebind();
}

Task<HUDPagePresenter::Slots> HUDPagePresenter::ApplyUserRosterAsync(CancellationToken token)
{
    const MatchPlayers players = co_await BuildUserPlayersAsync(token);
    const MatchPlayers before = services.orchestrator.UserPlayers();
    Slots changed;
    for (std::size_t slot = 0; slot < players.size(); ++slot)
        if (slot >= before.size() || before[slot]->CardId != players[slot]->CardId)
            changed.push_back(int(slot));
    for (const MatchPlayerPointer& player : before)
        if (std::ranges::find(players, player->CardId, &MatchPlayer::CardId) == players.end())
            ratingTicker.Remove({UserSide(), player->CardId});
    services.orchestrator.SetUserPlayers(players);
    co_return changed;
}

Task<> HUDPagePresenter::RevealUserSlotsOneByOneAsync(Slots slots, CancellationToken token)
{
    if (slots.empty())
        co_return;
    services.logger.Info(QStringLiteral("[HUD] skip: showing %1 substitution(s) one by one, %2s apart")
                             .arg(slots.size())
                             .arg(SkipSubstitutionIntervalSeconds));
    for (const int slot : slots)
    {
        co_await FrameLoop::Current().Delay(SkipSubstitutionIntervalSeconds, token);
        token.ThrowIfCancelled();
        BindPlayer(UserSide(), slot);
    }
}
