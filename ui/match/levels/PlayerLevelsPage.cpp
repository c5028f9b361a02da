/*
 * Shows after a match what the user's players gained and, on a second step, what energy it cost
 * them. Render builds the cards from the match, the squad snapshot and the known condition, and
 * refills the lists that the animations read. It runs once with the condition at hand and again
 * when fresh condition has arrived. HandleContinue moves from levels to energy, if stamina is
 * enabled, and then on to the league overview.
 */
#include "ui/match/levels/PlayerLevelsPage.h"

#include "doors/LeaguePages.h"
#include "foundation/screens/UIFactory.h"
#include "foundation/text/TextUtility.h"

const DeclaredScreen<PlayerLevelsPagePresenter> declared;

void PlayerLevelsPagePresenter::OnInitialize()
{
    // Stops a fetch left from an earlier showing, which would otherwise render over this one. A
    // new source is needed because tokens of a cancelled one are cancelled from the start.
    fetching.Cancel();
    fetching = CancellationSource();
    condition = services.conditions.Current();
    showingEnergy = false;
    GetView().SetDisplayMode(SquadCardDisplayMode::Level);
    Render();
    Forget(RefreshConditionAndRenderAsync(fetching.Token()));
}

void PlayerLevelsPagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    isLeaving = false;
    whileOpen += GetView().ContinueClicked.Subscribe([this] { HandleContinue(); });
    // Relies on gainOrder, which Render has filled during initialization. The sound below is left
    // out when no player has progression from this match.
    PlayLevels();
    if (!gainOrder.empty())
        services.audio.PlaySfx(services.sounds.IncreaseXp());
    ReportPanel(ResultPanelKind::PlayerLevels);
}

Task<> PlayerLevelsPagePresenter::RefreshConditionAndRenderAsync(Until renewed)
{
    co_await services.conditions.GetSquad(renewed);
    co_await services.conditions.UntilFreshAsync(); // What the match has cost them shows only then.
    condition = services.conditions.Current();
    Render();
    // The new render replaces the cards, so the animation of the step now on screen is played
    // again. The user may have gone on to energy during the wait.
    showingEnergy ? PlayEnergyLosses() : PlayLevels();
}

void PlayerLevelsPagePresenter::Render()
{
    MatchService& match = services.match;
    const SquadSnapshotPointer squad = services.snapshots.GetSnapshot();
    const std::optional<FormationModel>& formation = match.CurrentFormation();
    // Leaves before anything is cleared, so an earlier render and its lists stay as they were.
    if (!squad || !formation)
        return services.logger.Warn(QStringLiteral("[PlayerLevels] nothing to render (cards=%1, formation=%2)")
                                        .arg(TrueOrFalse(squad != nullptr), TrueOrFalse(formation.has_value())));
    const MatchSetupPointer setup = match.CurrentSetup();
    // Without a setup there are no starters to look up, but the slots of the starting eleven are
    // still passed on.
    const MatchPlayers starters = !setup ? MatchPlayers() : setup->UserIsHome ? setup->HomePlayers : setup->AwayPlayers;
    const PlayerLevelsEntries entries =
        PlayerLevelsEntryBuilder::Build(match.MatchStartXi(), starters, services.orchestrator.UserPlayers());
    const Progression progression = ProgressionOf(entries, *squad);
    std::unordered_map<int, bool> readyToUpgrade;
    for (const auto& [card, summary] : progression)
        readyToUpgrade[card] = summary.ReadyToUpgrade;
    // Points to the local maps and captures the local match reference, so these facts must not be
    // kept beyond this call. For injuries, the worse of the stored condition and this match's
    // record counts.
    const LineupFacts facts{
        .PlayersByInstanceId = squad->PlayersByInstanceId(),
        .ConditionLookup = condition,
        .ReadyToUpgradeByInstanceId = &readyToUpgrade,
        .ProgressionByInstanceId = &progression,
        .IsSentOff = [&match](int card) { return match.IsSentOff(card); },
        .InjuryFor = [this](int card) { return std::max(condition.InjuryFor(card), services.match.InjuryFor(card)); },
        .HasYellowCard = [&match](int card) { return match.CardStateFor(card) == MatchCardState::Yellow; }};
    // Nobody wears the armband here: it says nothing of what he gained.
    const std::vector<SquadPlayerModel> pitch = services.lineup.BuildLineup(*formation, entries.PitchSlots, 0, facts);
    // A substitute who is missing from the squad snapshot is logged and left out; the others are
    // still shown.
    std::vector<int> cameOn;
    for (const MatchPlayerPointer& player : entries.Bench)
    {
        if (squad->PlayersByInstanceId().contains(player->CardId))
            cameOn.push_back(player->CardId);
        else
            services.logger.Warn(
                QStringLiteral("[PlayerLevels] substitute card %1 not in the owned pool").arg(player->CardId));
    }
    const std::vector<SquadPlayerModel> bench = services.lineup.BuildBench(cameOn, 0, facts);

    // Render runs more than once for a page, and without clearing, each card would stand in the
    // order lists again. They are refilled with the pitch first and then the bench.
    gainOrder.clear();
    preMatchFillByCard.clear();
    energyOrder.clear();
    kickoffStaminaByCard.clear();
    kickoffBandByCard.clear();
    for (const std::vector<SquadPlayerModel>* players : {&pitch, &bench})
        for (const SquadPlayerModel& player : *players)
            AddPlayed(player.CardId, progression);
    GetView().Render(pitch, bench, services.banners);
}

// What the match reports about a card wins over the squad snapshot, which may be older. A card
// known to neither gets no entry.
PlayerLevelsPagePresenter::Progression PlayerLevelsPagePresenter::ProgressionOf(const PlayerLevelsEntries& entries,
                                                                                const SquadSnapshot& squad) const
{
    Progression progression;
    for (const auto& [card, player] : entries.PlayersByCardId)
        if (const ProgressionState* state = services.match.ProgressionForCard(card))
            progression[card] = {.Rank = state->Rank,
                                 .Xp = state->Xp,
                                 .MaxRank = state->MaxRank,
                                 .NextXpThreshold = state->NextXpThreshold,
                                 .ReadyToUpgrade = state->ReadyToUpgrade()};
        else if (const auto known = squad.ProgressionByInstanceId().find(card);
                 known != squad.ProgressionByInstanceId().end())
            progression[card] = known->second; // No news of him, but he has a level.
    return progression;
}

void PlayerLevelsPagePresenter::AddPlayed(int cardId, const Progression& progression)
{
    // Only cards with progression from this match join the gains. With 120 XP now, 50 of it gained
    // and a threshold of 200, the ring starts at 70 / 200 = 0.35. Without a next threshold it
    // starts at 0.
    if (services.match.ProgressionForCard(cardId))
    {
        const CardProgressionSummary& now = progression.at(cardId);
        gainOrder.push_back(cardId);
        preMatchFillByCard[cardId] = PlayerLevelsEntryBuilder::PreFill(now.Xp, services.match.XpForCard(cardId),
                                                                       now.NextXpThreshold.value_or(0));
    }
    // Everyone shown joins the energy step, whether or not he gained a level or XP.
    const int stamina = services.match.KickoffStaminaFor(cardId);
    energyOrder.push_back(cardId);
    kickoffStaminaByCard[cardId] = stamina;
    kickoffBandByCard[cardId] = services.conditionConfig.EnergyBandFor(stamina);
}

void PlayerLevelsPagePresenter::PlayLevels()
{
    GetView().PlayGains(gainOrder, preMatchFillByCard);
    GetView().PlayBadgeReveals();
}

// The first click opens the energy step and the next one leaves; with stamina disabled, the first
// leaves at once. isLeaving keeps further clicks from opening the overview twice, and OnOpen
// resets it.
void PlayerLevelsPagePresenter::HandleContinue()
{
    if (!showingEnergy && services.energyStamina.IsStaminaEnabled())
        return ShowEnergy();
    if (std::exchange(isLeaving, true))
        return;
    Forget(services.pages.ShowAsync(
        std::make_shared<LeagueOverviewPageDataModel>(services.match.PreviousUserRank(), false, true)));
}

void PlayerLevelsPagePresenter::ShowEnergy()
{
    // Also tells a refresh still under way to replay the energy losses instead of the levels.
    showingEnergy = true;
    GetView().SetDisplayMode(SquadCardDisplayMode::Energy);
    PlayEnergyLosses();
    services.logger.Info(QStringLiteral("[PlayerLevels] energy step shown (cards=%1, kickoffCondition=%2)")
                             .arg(energyOrder.size())
                             .arg(TrueOrFalse(services.match.HasKickoffCondition())));
    ReportPanel(ResultPanelKind::PlayerEnergy);
}

void PlayerLevelsPagePresenter::PlayEnergyLosses()
{
    // Without the condition at kick-off there is nothing to compare with, so the cards appear
    // without a loss being played.
    if (services.match.HasKickoffCondition())
        GetView().PlayEnergyLosses(energyOrder, kickoffStaminaByCard, kickoffBandByCard);
}

// Reports the user's goals first: when he plays away and it ends 2:1 for the home side, 1 and 2
// are sent.
void PlayerLevelsPagePresenter::ReportPanel(ResultPanelKind panel)
{
    const MatchOrchestrator& match = services.orchestrator;
    const int home = match.HomeScore();
    const int away = match.AwayScore();
    services.analytics.ResultPanelShown(panel, match.UserIsHome() ? home : away, match.UserIsHome() ? away : home);
}
