/*
 * Asks the server about card conditions, looks them up by card, and reads the rules that go with
 * them. The calls bring back states, which SquadConditionLookup indexes by instance id and answers
 * from without asking the server again. ConditionConfigReader fetches a rule set from the config
 * for each question and falls back to built-in numbers where a rule is missing or unusable.
 */
#include "services/cards/PlayerCondition.h"

#include <QLocale>

#include <algorithm>
#include <cmath>

namespace {
const std::string group = "condition";

// Values below 1 are taken as not set, which also covers the 0 that the rule structs start with.
int AtLeastOne(int value, int otherwise)
{
    return value < 1 ? otherwise : value;
}

// The key is lowered but the table isn't, so only lower-case entries are found: "Gold" finds
// "gold". A missing entry or one below 1 gives the fallback.
int EntryOr(const std::map<std::string, int>& table, const QString& key, int otherwise)
{
    const auto entry = table.find(key.toLower().toStdString());
    return entry == table.end() ? otherwise : AtLeastOne(entry->second, otherwise);
}
}

// With a threshold of 10, 0 matches left is Expired, 1 to 10 is Expiring and 11 is Ok. The Expired
// test comes first, since 0 would also pass the second one.
ContractStatus PlayerConditionState::ContractStatusFor(int expiringThreshold) const
{
    if (ContractMatchesRemaining < 1)
        return ContractStatus::Expired;
    return ContractMatchesRemaining <= expiringThreshold ? ContractStatus::Expiring : ContractStatus::Ok;
}

Task<Result<PlayerConditionState>> PlayerConditionGameServerApi::GetCondition(int instanceId, CancellationToken token)
{
    const Json request{{"instanceId", instanceId}};
    return caller.CallAsync<PlayerConditionState>(QStringLiteral("player_condition_get"), request, std::move(token));
}

// The token isn't passed to the paid call, so cancelling it does not reach the payment.
Task<Result<PlayerConditionState>> PlayerConditionGameServerApi::Recover(ConditionRecoverRequest request,
                                                                         CancellationToken)
{
    return paid.AskAsync<PlayerConditionState>(caller, QStringLiteral("player_condition_recover"), request);
}

Task<Result<PlayerConditionState>> PlayerConditionGameServerApi::RenewContract(ContractRenewRequest request,
                                                                               CancellationToken)
{
    return paid.AskAsync<PlayerConditionState>(caller, QStringLiteral("player_condition_renew_contract"), request);
}

Task<Result<std::vector<PlayerConditionState>>> PlayerConditionGameServerApi::GetSquad(CancellationToken token)
{
    return caller.CallAsync<std::vector<PlayerConditionState>>(QStringLiteral("player_condition_get_squad"),
                                                               std::move(token));
}

SquadConditionLookup::SquadConditionLookup(const std::vector<PlayerConditionState>& squad)
{
    // If a card is listed twice, its last state wins.
    for (const PlayerConditionState& state : squad)
        states.insert_or_assign(state.InstanceId, state);
}

const PlayerConditionState* SquadConditionLookup::Find(int instanceId) const
{
    const auto found = states.find(instanceId);
    return found == states.end() ? nullptr : &found->second;
}

// A card that isn't held, or whose maximum isn't positive, counts as full, which also avoids a
// division by zero. 45 of 120 is 37.5 and gives 38, while 1 of 8 is 12.5 and gives 12.
int SquadConditionLookup::StaminaFor(int instanceId) const
{
    const PlayerConditionState* state = Find(instanceId);
    if (!state || state->MaxStamina <= 0)
        return 100;
    // Halves go to the even neighbour, which is how floats are rounded unless somebody asks otherwise.
    return int(std::nearbyint(float(state->Stamina) * 100.0F / float(state->MaxStamina)));
}

PlayerInjuryLevel SquadConditionLookup::InjuryFor(int instanceId) const
{
    const PlayerConditionState* state = Find(instanceId);
    return state ? state->InjuryLevel : PlayerInjuryLevel::None;
}

bool SquadConditionLookup::IsSuspended(int instanceId) const
{
    const PlayerConditionState* state = Find(instanceId);
    return state && state->IsSuspended();
}

ContractStatus SquadConditionLookup::ContractStatusFor(int instanceId, int expiringThreshold) const
{
    const PlayerConditionState* state = Find(instanceId);
    return state ? state->ContractStatusFor(expiringThreshold) : ContractStatus::Ok;
}

// Suspensions play no part, and cards that aren't held are passed over. An injury healing at 500
// and stamina full at 900 give 900 with stamina included and 500 without it.
qint64 SquadConditionLookup::LatestRecoveryAtUnix(const std::vector<int>& instanceIds, bool includeStamina) const
{
    qint64 latest = 0;
    for (const int id : instanceIds)
    {
        const PlayerConditionState* state = Find(id);
        if (!state)
            continue;
        // The heal time is read only for an injured card, so a leftover time on a healthy one has
        // no effect.
        if (!state->IsHealthy())
            latest = std::max(latest, state->InjuryHealsAtUnix);
        if (includeStamina)
            latest = std::max(latest, state->StaminaFullAtUnix);
    }
    return latest;
}

std::optional<StaminaRulesConfig> ConditionConfigReader::Stamina() const
{
    return config.TryGetValue<StaminaRulesConfig>(group, "stamina_rules");
}

std::optional<InjuryRulesConfig> ConditionConfigReader::Injury() const
{
    return config.TryGetValue<InjuryRulesConfig>(group, "injury_rules");
}

std::optional<ContractRulesConfig> ConditionConfigReader::Contract() const
{
    return config.TryGetValue<ContractRulesConfig>(group, "contract_rules");
}

std::optional<ReadinessRulesConfig> ConditionConfigReader::Readiness() const
{
    return config.TryGetValue<ReadinessRulesConfig>(group, "readiness_rules");
}

int ConditionConfigReader::MaxStaminaFor(const QString& tier) const
{
    return EntryOr(Stamina().value_or(StaminaRulesConfig{}).MaxByTier, tier, 100);
}

int ConditionConfigReader::RegenPerHour() const
{
    return AtLeastOne(Stamina().value_or(StaminaRulesConfig{}).RegenPerHour, 20);
}

int ConditionConfigReader::QuickRecoveryAmount() const
{
    return AtLeastOne(Stamina().value_or(StaminaRulesConfig{}).QuickRecoveryAmount, 20);
}

int ConditionConfigReader::StaminaCostPerStep() const
{
    return AtLeastOne(Stamina().value_or(StaminaRulesConfig{}).QuickRecoveryCost, 1);
}

std::vector<double> ConditionConfigReader::EnergyBandLowerBounds() const
{
    std::vector<double> bounds;
    // Only the keys matter here. The loop binds to a member of the value that value_or returns,
    // which keeps that temporary alive until the loop ends.
    for (const auto& [percent, modifier] : Readiness().value_or(ReadinessRulesConfig{}).EnergyModifierByStaminaPct)
    {
        bool isNumber = false;
        // The C locale keeps the decimal sign a point, whatever the user's system uses. Keys that
        // aren't finite numbers are skipped.
        const double bound = QLocale::c().toDouble(QString::fromStdString(percent).trimmed(), &isNumber);
        if (isNumber && std::isfinite(bound))
            bounds.push_back(bound);
    }
    // The map orders its keys as text, which puts 100 before 40 and 40 before 70; sorting by value
    // gives 100, 70, 40.
    std::ranges::sort(bounds, std::greater());
    // EnergyBandFor reads the first two without checking, so there must be at least two.
    return bounds.size() < 2 ? std::vector<double>{70, 40} : bounds;
}

// Each bound belongs to the band above it. With 70 and 40, 70 is High, 69 and 40 are Mid and 39 is
// Low.
EnergyBand ConditionConfigReader::EnergyBandFor(int staminaPercent) const
{
    const std::vector<double> bounds = EnergyBandLowerBounds();
    if (staminaPercent >= bounds[0])
        return EnergyBand::High;
    return staminaPercent >= bounds[1] ? EnergyBand::Mid : EnergyBand::Low;
}

int ConditionConfigReader::InjuryRecoveryHours(PlayerInjuryLevel level) const
{
    return EntryOr(Injury().value_or(InjuryRulesConfig{}).RecoveryHours, KeyFor(level),
                   level == PlayerInjuryLevel::Severe ? 6 : 1);
}

int ConditionConfigReader::InjuryRecoveryCost(PlayerInjuryLevel level) const
{
    // KeyFor would give None the price of a minor injury, so None is answered first.
    if (level == PlayerInjuryLevel::None)
        return 0;
    return EntryOr(Injury().value_or(InjuryRulesConfig{}).RecoveryCost, KeyFor(level),
                   level == PlayerInjuryLevel::Severe ? 5 : 1);
}

int ConditionConfigReader::MaxContractMatchesFor(const QString& tier) const
{
    return EntryOr(Contract().value_or(ContractRulesConfig{}).MaxMatchesByTier, tier, 50);
}

int ConditionConfigReader::RenewStepMatches() const
{
    return AtLeastOne(Contract().value_or(ContractRulesConfig{}).RenewStepMatches, 3);
}

int ConditionConfigReader::ContractExpiringThreshold() const
{
    return AtLeastOne(Contract().value_or(ContractRulesConfig{}).ExpiringThreshold, 10);
}

int ConditionConfigReader::RenewCostPerStep(const QString& tier, int rank) const
{
    // Kept in a variable because the iterator found below must not outlive its table.
    const auto table = Contract().value_or(ContractRulesConfig{}).RenewCostByTier;
    const auto entry = table.find(tier.toLower().toStdString());
    const std::vector<int> costs =
        entry == table.end() || entry->second.empty() ? DefaultRenewCostsFor(tier) : entry->second;
    // The list can't be empty here. Ranks outside it use its ends: with the silver defaults, rank
    // -1 costs 9 and rank 7 costs 24.
    return costs[std::size_t(std::clamp(rank, 0, int(costs.size()) - 1))];
}

QString ConditionConfigReader::KeyFor(PlayerInjuryLevel level)
{
    return level == PlayerInjuryLevel::Severe ? QStringLiteral("severe") : QStringLiteral("minor");
}

// Names that are neither bronze nor silver share the last list.
std::vector<int> ConditionConfigReader::DefaultRenewCostsFor(const QString& tier)
{
    const QString name = tier.toLower();
    if (name == QStringLiteral("bronze"))
        return {3, 3, 3, 3, 3, 3};
    if (name == QStringLiteral("silver"))
        return {9, 12, 15, 18, 21, 24};
    return {21, 26, 31, 36, 41, 46};
}
