#pragma once

#include "engine/container/Container.h"
#include "server/config/ConfigService.h"
#include "server/payments/FreshFacts.h"

struct ExperimentKeys
{
    static constexpr const char* ENERGY_VS_STAMINA = "energy_vs_stamina";
};
struct ExperimentVariants
{
    static constexpr const char* CONTROL = "control";
    static constexpr const char* TREATMENT_A = "treatment_a";
    static constexpr const char* TREATMENT_B = "treatment_b";
    static constexpr const char* TREATMENT_C = "treatment_c";
};

struct VariantDescriptor
{
    QString Variant; // as the server names it
    QString Label;
};
struct ExperimentDescriptor
{
    QString Key;
    QString Title;
    std::vector<VariantDescriptor> Variants;
};
/// The experiments that the game knows. Titles and labels are for developers.
struct ExperimentCatalog
{
    const std::vector<ExperimentDescriptor> All{
        {ExperimentKeys::ENERGY_VS_STAMINA,
         QStringLiteral("Energy vs Stamina"),
         {{ExperimentVariants::CONTROL, QStringLiteral("Group A (Energy)")},
          {ExperimentVariants::TREATMENT_A, QStringLiteral("Group B (Stamina)")}}}};
};

/// Which variant of each experiment the server gave this player.
struct ExperimentAssignments
{
    using Map = std::map<QString, QString>;
    std::optional<Map> Assignments;
};
void from_json(const Json& json, ExperimentAssignments& reply);

class IExperimentsApi
{
public:
    virtual ~IExperimentsApi() = default;
    virtual Task<Result<ExperimentAssignments>> GetAssignments(CancellationToken token) = 0;
};
class ExperimentsGameServerApi : public IExperimentsApi
{
public:
    explicit ExperimentsGameServerApi(const RpcServices& services) : caller(services) {}
    Task<Result<ExperimentAssignments>> GetAssignments(CancellationToken token) override
    {
        return caller.CallAsync<ExperimentAssignments>(QStringLiteral("experiments_get_assignments"), "{}",
                                                       QStringLiteral("-"), std::move(token));
    }

private:
    GameServerRpcCaller caller;
};

/// Everybody in the first group, without a server.
class ExperimentsApiDummy : public IExperimentsApi
{
public:
    Task<Result<ExperimentAssignments>> GetAssignments(CancellationToken) override
    {
        return Done(Result<ExperimentAssignments>::Ok({ExperimentAssignments::Map()}));
    }
};

enum class VariantSource
{
    Fallback = 0,
    Server = 1,
    Override = 2,
};
struct ResolvedVariant
{
    QString Variant;
    VariantSource Source = VariantSource::Fallback;
};

/// Where developers would choose a variant for themselves. This build gives them no way to.
class ExperimentOverrides
{
public:
    static constexpr bool IsAvailable = false;
    std::optional<QString> TryGet(const QString&) const { return {}; }
    void Set(const QString&, const QString&) {}
    void Clear(const QString&) {}
};

/// The assignments of this launch. Nothing is kept on the device.
class ExperimentsService
{
public:
    ExperimentsService(IExperimentsApi& api, IRestLogger& logger, const ExperimentOverrides& overrides = {})
        : api(api), logger(logger), overrides(overrides)
    {
    }
    ~ExperimentsService() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// False when no answer came: until then every experiment has its fallback.
    Task<bool> FetchAsync(CancellationToken token);
    bool FetchSucceeded() const { return fetchSucceeded; }
    std::optional<QString> TryGetAssignment(const QString& experimentKey) const;
    ResolvedVariant Resolve(const QString& experimentKey, const QString& fallbackVariant) const;
    /// What was chosen for the player, by whomever.
    std::optional<QString> TryGetVariant(const QString& experimentKey) const;
    QString GetVariant(const QString& experimentKey, const QString& defaultVariant) const
    {
        return Resolve(experimentKey, defaultVariant).Variant;
    }

private:
    IExperimentsApi& api;
    IRestLogger& logger;
    ExperimentOverrides overrides;
    ExperimentAssignments::Map assignments;
    bool fetchSucceeded = false;
    CancellationSource life;
};

class IExperiment
{
public:
    virtual ~IExperiment() = default;
    /// Fixes the variant for this launch. One that was taken without an answer gives way to the answer here, so call it
    /// where nothing runs that has begun under the old one.
    virtual void Resolve() = 0;
};

enum class EnergyStaminaGroup
{
    A = 0, // a match costs the club's energy
    B = 1, // each player has stamina instead
};

class EnergyStaminaExperiment : public IExperiment
{
public:
    EnergyStaminaExperiment(ExperimentsService& experiments, IRestLogger& logger)
        : experiments(experiments), logger(logger)
    {
    }
    EnergyStaminaGroup Group();
    bool IsEnergyEnabled() { return Group() == EnergyStaminaGroup::A; }
    bool IsStaminaEnabled() { return Group() == EnergyStaminaGroup::B; }
    void Resolve() override;

private:
    EnergyStaminaGroup GroupFor(const QString& variant);

    ExperimentsService& experiments;
    IRestLogger& logger;
    std::optional<EnergyStaminaGroup> group;
    bool isAnswered = false;
};

struct LeagueEconomyConfig
{
    int MatchEnergyCost = 0;
    static constexpr auto Fields()
    {
        return FieldList(Field("matchEnergyCost", &LeagueEconomyConfig::MatchEnergyCost));
    }
};

/// Whether energy is worth showing: only where a match costs some. A known match's own cost counts, even 0.
class EnergyVisibility
{
public:
    EnergyVisibility(EnergyStaminaExperiment& experiment, ConfigService& config)
        : experiment(experiment), config(config)
    {
    }
    int CostFor(std::optional<int> nextMatchCost) { return nextMatchCost.value_or(ConfigCost()); }
    bool ShowsEnergy(std::optional<int> nextMatchCost)
    {
        return experiment.IsEnergyEnabled() && CostFor(nextMatchCost) > 0;
    }
    int ConfigCost()
    {
        return config.TryGetValue<LeagueEconomyConfig>("leagues", "economy")
            .value_or(LeagueEconomyConfig())
            .MatchEnergyCost;
    }

private:
    EnergyStaminaExperiment& experiment;
    ConfigService& config;
};

struct ExperimentsInstaller
{
    static void InstallBindings(Container& container);
};
