/*
 * Joins formation slots, card ids and what is known of the cards into display models, and works
 * out the team's strength from them. BuildCard fills what does not depend on the place, then
 * BuildLineup or BuildBench adds position and ratings. For the saved line-up, TryBuildCurrentAsync
 * loads the snapshot first and then the formation it names; the methods built on it filter, sum or
 * convert its result. Cards without data are logged and left out, so a result may be shorter than
 * its input.
 */
#include "services/lineup/LineupService.h"

#include "engine/log/EnumName.h"
#include "services/lineup/ClubLineup.h"

namespace {
// A missing map and a missing card both count as not marked, so callers may pass nothing.
bool IsMarked(const std::unordered_map<int, bool>* marks, int cardId)
{
    if (!marks)
        return false;
    const auto mark = marks->find(cardId);
    return mark != marks->end() && mark->second;
}
}

std::optional<SquadCardProgression>
LineupService::ProgressionFor(const std::unordered_map<int, CardProgressionSummary>* progressionByInstanceId,
                              int cardId)
{
    if (!progressionByInstanceId)
        return {};
    const auto found = progressionByInstanceId->find(cardId);
    if (found == progressionByInstanceId->end())
        return {};
    const CardProgressionSummary& summary = found->second;
    // A card at rank 5 of 5 is at its maximum, and so is one above it; a threshold that the server
    // leaves out becomes 0.
    return SquadCardProgression{summary.Rank, summary.Xp, summary.NextXpThreshold.value_or(0),
                                summary.Rank >= summary.MaxRank};
}

// Position and ratings keep their defaults here, and the caller sets them. The preferred positions
// are filled already, because both callers read them from the model.
SquadPlayerModel LineupService::BuildCard(int cardId, const PlayerCardModel& card, int captainId,
                                          const LineupFacts& facts) const
{
    const SquadConditionLookup& condition = facts.ConditionLookup;
    const int stamina = condition.StaminaFor(cardId);
    // The initializers must stand in the order in which SquadPlayerModel declares its fields, or
    // this does not compile.
    return {.CardId = cardId,
            .Name = card.DisplayName,
            .ImageUrl = card.PhotoUrl,
            .BannerAssetId = card.BannerAssetId,
            .PreferredPositions = services.playerCards.GetPreferredPositions(card),
            .IsCaptain = cardId == captainId,
            .ReadyToUpgrade = IsMarked(facts.ReadyToUpgradeByInstanceId, cardId),
            .Stamina = stamina,
            .InjuryLevel = facts.InjuryFor ? facts.InjuryFor(cardId) : condition.InjuryFor(cardId),
            .Progression = ProgressionFor(facts.ProgressionByInstanceId, cardId),
            .Contract = condition.ContractStatusFor(cardId, services.conditionConfig.ContractExpiringThreshold()),
            .EnergyBand = services.conditionConfig.EnergyBandFor(stamina),
            .IsBanned = condition.IsSuspended(cardId) || (facts.IsSentOff && facts.IsSentOff(cardId)),
            .HasYellowCard = facts.HasYellowCard && facts.HasYellowCard(cardId)};
}

std::vector<SquadPlayerModel> LineupService::BuildLineup(const FormationModel& formation, const std::vector<int>& xi,
                                                         int captainId, const LineupFacts& facts) const
{
    Lineup lineup;
    lineup.reserve(formation.Slots.size());
    // The shorter of the two lists ends the loop: with 11 slots and 9 ids, the last two slots get
    // no model.
    for (std::size_t i = 0; i < std::min(formation.Slots.size(), xi.size()); ++i)
    {
        const int cardId = xi[i];
        const FormationSlot& slot = formation.Slots[i];
        // An empty slot adds nothing, so after a gap an index in the result is no longer a slot
        // number; the position and coordinates in the model say where he stands.
        if (cardId == 0)
            continue;
        const auto found = facts.PlayersByInstanceId.find(cardId);
        if (found == facts.PlayersByInstanceId.end())
        {
            services.logger.Warn(QStringLiteral("[Lineup] PlayerCard %1 not found for slot %2")
                                     .arg(QString::number(cardId), EnumName(slot.Code)));
            continue;
        }
        const PlayerCardModel& card = *found->second;
        SquadPlayerModel model = BuildCard(cardId, card, captainId, facts);
        if (model.PreferredPositions.empty())
            services.logger.Warn(
                QStringLiteral("[Lineup] Card %1 has no preferred positions; applying zero position penalty")
                    .arg(cardId));
        // The penalty is measured on the base overall alone. Its points loss is then used again
        // for the two values that take the additional score into account.
        const PositionPenalty penalty =
            services.affinity.Evaluate(card.BaseOverall, slot.Code, model.PreferredPositions);
        model.Position = slot.Code;
        model.NormalizedX = slot.X;
        model.NormalizedY = slot.Y;
        model.PercentLoss = penalty.PercentLoss;
        model.PointsLoss = penalty.PointsLoss;
        model.AdjustedOverall = penalty.AdjustedOverall;
        model.OverallRating =
            services.affinity.EffectiveOverall(card.BaseOverall, card.AdditionalActiveScore, penalty.PointsLoss);
        model.AdditionalActiveScore =
            services.affinity.ZeroIfOutOfPosition(card.AdditionalActiveScore, penalty.PointsLoss);
        model.WasSubstituted = IsMarked(facts.WasSubstitutedByInstanceId, cardId);
        lineup.push_back(std::move(model));
    }
    return lineup;
}

std::vector<SquadPlayerModel> LineupService::BuildBench(const std::vector<int>& bench, int captainId,
                                                        const LineupFacts& facts) const
{
    Lineup models;
    models.reserve(bench.size());
    for (const int cardId : bench)
    {
        const auto found = facts.PlayersByInstanceId.find(cardId);
        if (found == facts.PlayersByInstanceId.end())
        {
            services.logger.Warn(QStringLiteral("PlayerCard %1 not found in bench").arg(cardId));
            continue;
        }
        const PlayerCardModel& card = *found->second;
        SquadPlayerModel model = BuildCard(cardId, card, captainId, facts);
        // Unlike a starter, a bench card keeps a shortened list, and its first entry becomes the
        // shown position. This must follow BuildCard, which fills in the full list.
        model.PreferredPositions = FormationService::DeduplicateByDisplayGroup(model.PreferredPositions);
        model.Position = model.PreferredPositions.empty() ? PositionCode::GK : model.PreferredPositions.front();
        // Nobody on the bench has a slot to be out of position in, so the loss passed in is 0 and
        // the additional score below stays whole.
        model.OverallRating = services.affinity.EffectiveOverall(card.BaseOverall, card.AdditionalActiveScore, 0);
        model.AdjustedOverall = card.BaseOverall;
        model.AdditionalActiveScore = card.AdditionalActiveScore;
        model.WasSubstituted = IsMarked(facts.WasSubstitutedByInstanceId, cardId);
        model.IsNew = IsMarked(facts.IsNewByInstanceId, cardId);
        models.push_back(std::move(model));
    }
    return models;
}

TeamStrength LineupService::AggregateStrength(const std::vector<SquadPlayerModel>& lineup) const
{
    // The models carry the penalty values that BuildLineup stored in them, so no penalty is
    // evaluated anew here. The adjusted overall and the additional score go in separately, and
    // OverallRating is not used.
    std::vector<PositionPenalty> penalties;
    penalties.reserve(lineup.size());
    for (const SquadPlayerModel& player : lineup)
        penalties.push_back(
            {player.PercentLoss, player.PointsLoss, player.AdjustedOverall, player.AdditionalActiveScore});
    return services.affinity.Aggregate(penalties);
}

// Gives nothing when it was cancelled, or when the snapshot or the formation is not to be had, but
// an empty list when all slots are empty. GetTeamStrengthAsync depends on that difference. The
// lookup is taken by value, since the coroutine still needs it after its waits, when a caller's
// temporary could be gone.
Task<std::optional<LineupService::Lineup>> LineupService::TryBuildCurrentAsync(CancellationToken token,
                                                                               SquadConditionLookup conditionLookup)
{
    co_await services.snapshot.EnsureLoadedAsync(token);
    if (token.IsCancelled())
        co_return std::nullopt;
    const SquadSnapshotPointer snapshot = services.snapshot.GetSnapshot();
    if (!snapshot)
    {
        services.logger.Warn(QStringLiteral("[Lineup] snapshot unavailable; skipping lineup build"));
        co_return std::nullopt;
    }
    const ClubLineup saved = ClubLineup::Of(snapshot->Club());
    const Result<FormationModel> formation = co_await services.formation.GetFormationAsync(saved.FormationId, token);
    if (token.IsCancelled())
        co_return std::nullopt;
    if (!formation.IsSuccess())
    {
        services.logger.Warn(QStringLiteral("[Lineup] formation %1 load failed (key=%2); returning empty lineup")
                                 .arg(QString::number(saved.FormationId), formation.Error().Key));
        co_return std::nullopt;
    }
    // The facts only refer to the snapshot's maps and to the lookup. Both outlive this call, and
    // the models returned hold their own values.
    co_return BuildLineup(formation.Value(), saved.Xi, saved.CaptainId,
                          {.PlayersByInstanceId = snapshot->PlayersByInstanceId(),
                           .ConditionLookup = conditionLookup,
                           .ReadyToUpgradeByInstanceId = &snapshot->ReadyToUpgradeByInstanceId(),
                           .ProgressionByInstanceId = &snapshot->ProgressionByInstanceId()});
}

// A failure looks like an empty eleven here; whoever must tell the two apart uses
// TryBuildCurrentAsync.
Task<std::vector<SquadPlayerModel>> LineupService::BuildCurrentLineupAsync(CancellationToken token,
                                                                           SquadConditionLookup conditionLookup)
{
    std::optional<Lineup> lineup = co_await TryBuildCurrentAsync(token, std::move(conditionLookup));
    co_return std::move(lineup).value_or(Lineup());
}

Task<std::optional<int>> LineupService::GetTeamStrengthAsync(CancellationToken token)
{
    // An empty lookup will do, because stamina, injuries and contracts do not enter
    // AggregateStrength.
    const std::optional<Lineup> lineup = co_await TryBuildCurrentAsync(token, {});
    // A card that could not be loaded would make the team weaker than it is.
    if (!lineup || !services.snapshot.GetSnapshot()->IsComplete())
        co_return std::nullopt;
    co_return AggregateStrength(*lineup).FinalTeamStrength;
}

Task<std::vector<SquadPlayerModel>> LineupService::GetOutOfPositionStartersAsync(CancellationToken token)
{
    Lineup lineup = co_await BuildCurrentLineupAsync(token, {});
    if (token.IsCancelled())
        co_return Lineup();
    // Counted before the others are erased, for the log: two of eleven out of position give 2/11.
    const std::size_t count = lineup.size();
    std::erase_if(lineup, [](const SquadPlayerModel& player) {
        return !FormationService::IsOutOfPreferredPosition(player.Position, player.PreferredPositions);
    });
    services.logger.Info(QStringLiteral("[Lineup] out-of-position starters: %1/%2").arg(lineup.size()).arg(count));
    co_return lineup;
}

Task<std::vector<StarterInfo>> LineupService::GetStartersAsync(CancellationToken token)
{
    // The conditions are fetched first, because BuildCard needs them for stamina, band, injury and
    // contract. If that fails, an empty lookup takes their place and the starters are still
    // listed.
    const Result<std::vector<PlayerConditionState>> condition = co_await services.conditionApi.GetSquad(token);
    std::vector<StarterInfo> starters;
    if (token.IsCancelled())
        co_return starters;
    if (!condition.IsSuccess())
        services.logger.Warn("[Lineup] condition fetch failed (key=" + condition.Error().Key +
                             "); starters shown without condition");
    const SquadConditionLookup lookup(condition.IsSuccess() ? condition.Value() : std::vector<PlayerConditionState>());
    const Lineup lineup = co_await BuildCurrentLineupAsync(token, lookup);
    for (const SquadPlayerModel& player : lineup)
        starters.push_back(
            {.CardId = player.CardId,
             .Position = player.Position,
             .Name = player.Name,
             .IsCaptain = player.IsCaptain,
             .Overall = player.OverallRating,
             .Stamina = player.Stamina,
             .Band = player.EnergyBand,
             .Injury = player.InjuryLevel,
             .Contract = player.Contract,
             .OutOfPosition = FormationService::IsOutOfPreferredPosition(player.Position, player.PreferredPositions)});
    co_return starters;
}
