/*
 * Holds the condition of cards (stamina, injury, contract, suspension), the calls that read or
 * change it, and the rules that go with it. States come from the server through
 * IPlayerConditionApi, and a list of them can be given to SquadConditionLookup, which answers by
 * card. ConditionConfigReader stands apart and turns the server's rule sets into single numbers.
 * Neither class calls the other: ContractStatusFor takes its threshold as an argument.
 */
#pragma once

#include "server/config/ConfigService.h"
#include "server/payments/PaidCalls.h"

#include <map>
#include <unordered_map>
#include <vector>

// Enumerations travel as their numbers.
enum class PlayerInjuryLevel
{
    None = 0,
    Minor = 1,
    Severe = 2,
};
// The unnamed argument only picks the overload by its type. The answer must follow when a higher
// value is added to the enumeration.
constexpr PlayerInjuryLevel LastOf(PlayerInjuryLevel)
{
    return PlayerInjuryLevel::Severe;
}
// Worked out from the matches remaining and a threshold; it is no field of the server's state.
enum class ContractStatus
{
    Ok = 0,
    Expiring = 1,
    Expired = 2,
};
enum class EnergyBand
{
    High = 0,
    Mid = 1,
    Low = 2,
};
enum class ConditionRecoverSource
{
    Item = 0, // paid from the player's balance
    Ad = 1,   // for an advert that was watched
};
constexpr ConditionRecoverSource LastOf(ConditionRecoverSource)
{
    return ConditionRecoverSource::Ad;
}

/// What a card has left to give. The server keeps and changes it.
struct PlayerConditionState
{
    int InstanceId = 0;
    int Stamina = 0;
    // At 0 or less no percentage can be formed, and SquadConditionLookup reports 100.
    int MaxStamina = 0;
    PlayerInjuryLevel InjuryLevel = PlayerInjuryLevel::None;
    qint64 StaminaFullAtUnix = 0; // in seconds; 0 when full
    qint64 InjuryHealsAtUnix = 0; // in seconds; 0 when healthy
    // Below 1 the contract counts as expired, whatever the threshold.
    int ContractMatchesRemaining = 0;
    int SuspensionMatchesRemaining = 0;
    bool IsRetired = false;

    // A state with its defaults counts as full, since 0 is not below 0.
    bool IsStaminaFull() const { return Stamina >= MaxStamina; }
    bool IsHealthy() const { return InjuryLevel == PlayerInjuryLevel::None; }
    bool IsSuspended() const { return SuspensionMatchesRemaining > 0; }
    ContractStatus ContractStatusFor(int expiringThreshold) const;

    static constexpr auto Fields()
    {
        using S = PlayerConditionState;
        return FieldList(
            Field("instanceId", &S::InstanceId), Field("stamina", &S::Stamina), Field("maxStamina", &S::MaxStamina),
            Field("injuryLevel", &S::InjuryLevel), Field("staminaFullAtUnix", &S::StaminaFullAtUnix),
            Field("injuryHealsAtUnix", &S::InjuryHealsAtUnix),
            Field("contractMatchesRemaining", &S::ContractMatchesRemaining),
            Field("suspensionMatchesRemaining", &S::SuspensionMatchesRemaining), Field("isRetired", &S::IsRetired));
    }
};

// Stamina steps and healing are separate fields, so one request has room for both.
struct ConditionRecoverRequest
{
    int InstanceId = 0;
    int StaminaSteps = 0;
    bool HealInjury = false;
    ConditionRecoverSource Source = ConditionRecoverSource::Item;

    static constexpr auto Fields()
    {
        using R = ConditionRecoverRequest;
        return FieldList(Field("instanceId", &R::InstanceId), Field("staminaSteps", &R::StaminaSteps),
                         Field("healInjury", &R::HealInjury), Field("source", &R::Source));
    }
};
struct ContractRenewRequest
{
    int InstanceId = 0;
    int Steps = 0;
    ConditionRecoverSource Source = ConditionRecoverSource::Item;

    static constexpr auto Fields()
    {
        using R = ContractRenewRequest;
        return FieldList(Field("instanceId", &R::InstanceId), Field("steps", &R::Steps), Field("source", &R::Source));
    }
};

/// Each answers with the card's condition afterwards.
class IPlayerConditionApi
{
public:
    virtual ~IPlayerConditionApi() = default;
    virtual Task<Result<PlayerConditionState>> GetCondition(int instanceId, CancellationToken token) = 0;
    virtual Task<Result<PlayerConditionState>> Recover(ConditionRecoverRequest request, CancellationToken token) = 0;
    virtual Task<Result<PlayerConditionState>> RenewContract(ContractRenewRequest request, CancellationToken token) = 0;
    virtual Task<Result<std::vector<PlayerConditionState>>> GetSquad(CancellationToken token) = 0;
};

// GetCondition and GetSquad go straight to the caller with the token. Recover and RenewContract go
// through PaidCalls and leave the token out.
class PlayerConditionGameServerApi : public IPlayerConditionApi
{
public:
    PlayerConditionGameServerApi(const RpcServices& services, PaidCalls& paid) : caller(services), paid(paid) {}
    Task<Result<PlayerConditionState>> GetCondition(int instanceId, CancellationToken token) override;
    Task<Result<PlayerConditionState>> Recover(ConditionRecoverRequest request, CancellationToken token) override;
    Task<Result<PlayerConditionState>> RenewContract(ContractRenewRequest request, CancellationToken token) override;
    Task<Result<std::vector<PlayerConditionState>>> GetSquad(CancellationToken token) override;

private:
    GameServerRpcCaller caller;
    // Not owned; it must outlive this object.
    PaidCalls& paid;
};

/// The conditions of a squad by card. A card that it does not hold is fresh, healthy and under contract.
class SquadConditionLookup
{
public:
    // An empty lookup is usable: it answers as it does for a card that isn't held.
    SquadConditionLookup() = default;
    explicit SquadConditionLookup(const std::vector<PlayerConditionState>& states);

    /// In percent.
    int StaminaFor(int instanceId) const;
    PlayerInjuryLevel InjuryFor(int instanceId) const;
    bool IsSuspended(int instanceId) const;
    ContractStatus ContractStatusFor(int instanceId, int expiringThreshold) const;
    /// When the last of these cards will have recovered; 0 when none needs to.
    qint64 LatestRecoveryAtUnix(const std::vector<int>& instanceIds, bool includeStamina) const;

private:
    // Null for a card that isn't held; the public methods turn that into a default or skip the
    // card.
    const PlayerConditionState* Find(int instanceId) const;
    // Holds copies, so the vector given to the constructor may go afterwards, and later changes to
    // it don't show here.
    std::unordered_map<int, PlayerConditionState> states;
};

// The server's tunable rules, group "condition". Tiers are keyed "bronze", "silver", "gold", injuries "minor",
// "severe".
struct StaminaRulesConfig
{
    std::map<std::string, int> MaxByTier;
    int RegenPerHour = 0;
    int QuickRecoveryAmount = 0;
    int QuickRecoveryCost = 0;
    static constexpr auto Fields()
    {
        using C = StaminaRulesConfig;
        return FieldList(Field("maxByTier", &C::MaxByTier), Field("regenPerHour", &C::RegenPerHour),
                         Field("quickRecoveryAmount", &C::QuickRecoveryAmount),
                         Field("quickRecoveryCost", &C::QuickRecoveryCost));
    }
};
struct InjuryRulesConfig
{
    std::map<std::string, int> RecoveryHours;
    std::map<std::string, int> RecoveryCost;
    static constexpr auto Fields()
    {
        return FieldList(Field("recoveryHours", &InjuryRulesConfig::RecoveryHours),
                         Field("recoveryCost", &InjuryRulesConfig::RecoveryCost));
    }
};
struct ContractRulesConfig
{
    std::map<std::string, int> MaxMatchesByTier;
    int RenewStepMatches = 0;
    int ExpiringThreshold = 0;
    // The index is the rank, starting at 0. A rank past the end uses the last entry, and an empty
    // list counts as none.
    std::map<std::string, std::vector<int>> RenewCostByTier; // by rank
    static constexpr auto Fields()
    {
        using C = ContractRulesConfig;
        return FieldList(
            Field("maxMatchesByTier", &C::MaxMatchesByTier), Field("renewStepMatches", &C::RenewStepMatches),
            Field("expiringThreshold", &C::ExpiringThreshold), Field("renewCostByTier", &C::RenewCostByTier));
    }
};
struct ReadinessRulesConfig
{
    // The keys are stamina percentages as text, such as "70". ConditionConfigReader takes its band
    // bounds from them and leaves the values alone.
    std::map<std::string, double> EnergyModifierByStaminaPct;
    static constexpr auto Fields()
    {
        return FieldList(Field("energyModifierByStaminaPct", &ReadinessRulesConfig::EnergyModifierByStaminaPct));
    }
};

/// Reads the rules anew each time, so that new ones count at once. What they leave out, or set below 1, has a default.
class ConditionConfigReader
{
public:
    explicit ConditionConfigReader(ConfigService& config) : config(config) {}

    // Empty when the config gives no value; the methods below then go on with a default-built
    // struct and so reach their own defaults.
    std::optional<StaminaRulesConfig> Stamina() const;
    std::optional<InjuryRulesConfig> Injury() const;
    std::optional<ContractRulesConfig> Contract() const;
    std::optional<ReadinessRulesConfig> Readiness() const;

    // Upper and lower case make no difference in the tier's name.
    int MaxStaminaFor(const QString& tier) const;
    int RegenPerHour() const;
    int QuickRecoveryAmount() const;
    // The rule behind this is called QuickRecoveryCost.
    int StaminaCostPerStep() const;
    /// In percent, highest first. The first two part the bands.
    std::vector<double> EnergyBandLowerBounds() const;
    EnergyBand EnergyBandFor(int staminaPercent) const;
    // Without a usable rule, a severe injury takes 6 and a minor one 1.
    int InjuryRecoveryHours(PlayerInjuryLevel level) const;
    // Without a usable rule, a severe injury costs 5 and a minor one 1; None costs 0 before any
    // rule is read.
    int InjuryRecoveryCost(PlayerInjuryLevel level) const;
    int MaxContractMatchesFor(const QString& tier) const;
    int RenewStepMatches() const;
    int ContractExpiringThreshold() const;
    // The rank is clamped to the list of prices, so one outside it is accepted too.
    int RenewCostPerStep(const QString& tier, int rank) const;

    // There are only two keys, and None gets "minor" as well, so code that treats None apart must
    // test it first.
    static QString KeyFor(PlayerInjuryLevel level);
    // Six prices, for ranks 0 to 5.
    static std::vector<int> DefaultRenewCostsFor(const QString& tier);

private:
    ConfigService& config;
};
