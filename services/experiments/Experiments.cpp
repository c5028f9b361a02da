/*
 * Fetches the player's variants and decides from them, once per launch, whether the game runs on
 * energy or stamina. FetchAsync fills the assignments, ExperimentsService::Resolve picks a variant
 * from override, server or fallback, and EnergyStaminaExperiment turns that into a group and holds
 * on to it. A fetch should therefore come before the first question about the group; a group fixed
 * without an answer changes only when its Resolve is called again after a successful fetch.
 */
#include "services/experiments/Experiments.h"

#include "engine/container/Wire.h"
#include "engine/log/EnumName.h"

void from_json(const Json& json, ExperimentAssignments& reply)
{
    // The name is matched in any case. If it is missing or holds no object, Assignments stays
    // unset and the fetch does not count as succeeded, whereas an empty object is a valid answer
    // with no assignments.
    for (const auto& [name, value] : json.items())
        if (QString::fromStdString(name).compare("assignments", Qt::CaseInsensitive) == 0 && value.is_object())
        {
            reply.Assignments.emplace();
            // A null variant becomes an empty string and remains an assignment, so it still wins
            // over the fallback.
            for (const auto& [key, variant] : value.items())
                reply.Assignments->emplace(QString::fromStdString(key),
                                           variant.is_null() ? QString() : variant.get<QString>());
        }
}

Task<bool> ExperimentsService::FetchAsync(CancellationToken token)
{
    const Result<ExperimentAssignments> reply = co_await api.GetAssignments(token);
    fetchSucceeded = reply.IsSuccess() && reply.Value().Assignments;
    // The whole map is replaced, so a failed fetch leaves none of the former assignments.
    assignments = reply.Value().Assignments.value_or(ExperimentAssignments::Map());
    if (fetchSucceeded)
        logger.Debug(QStringLiteral("[Experiments] fetched %1 assignment(s).").arg(assignments.size()));
    else
        logger.Warn("[Experiments] fetch failed (" + reply.Error().Key + "); no assignments yet.");
    co_return reply.IsSuccess();
}

std::optional<QString> ExperimentsService::TryGetAssignment(const QString& experimentKey) const
{
    const auto found = assignments.find(experimentKey);
    return found == assignments.end() ? std::nullopt : std::optional(found->second);
}

ResolvedVariant ExperimentsService::Resolve(const QString& experimentKey, const QString& fallbackVariant) const
{
    if (const std::optional<QString> chosen = overrides.TryGet(experimentKey))
        return {*chosen, VariantSource::Override};
    const std::optional<QString> assigned = TryGetAssignment(experimentKey);
    return assigned ? ResolvedVariant{*assigned, VariantSource::Server} : ResolvedVariant{fallbackVariant};
}

std::optional<QString> ExperimentsService::TryGetVariant(const QString& experimentKey) const
{
    const ResolvedVariant resolved = Resolve(experimentKey, {});
    // Judged by source and not by text, so an empty variant from the server is still returned.
    return resolved.Source == VariantSource::Fallback ? std::nullopt : std::optional(resolved.Variant);
}

EnergyStaminaGroup EnergyStaminaExperiment::Group()
{
    if (!group)
    {
        logger.Warn(QStringLiteral("[Experiments] energy_vs_stamina: read before startup resolved it; resolving now."));
        Resolve();
    }
    // Resolve returns early only when a group is set, so there is one to read here.
    return *group;
}

void EnergyStaminaExperiment::Resolve()
{
    // A group stays once it rests on an answer, or while there is still none. Started offline, the
    // group is A by fallback; if a later fetch brings treatment_a, the next call here moves it to
    // B, and calls after that change nothing.
    if (group && (isAnswered || !experiments.FetchSucceeded()))
        return;
    isAnswered = experiments.FetchSucceeded();
    const ResolvedVariant resolved =
        experiments.Resolve(ExperimentKeys::ENERGY_VS_STAMINA, ExperimentVariants::CONTROL);
    group = GroupFor(resolved.Variant);
    logger.Info(QStringLiteral("[Experiments] energy_vs_stamina: group %1 (variant '%2', source %3).")
                    .arg(EnumName(*group), resolved.Variant, EnumName(resolved.Source)));
}

EnergyStaminaGroup EnergyStaminaExperiment::GroupFor(const QString& variant)
{
    if (variant == ExperimentVariants::TREATMENT_A)
        return EnergyStaminaGroup::B;
    // Also reached by treatment_b and treatment_c, which have no group of their own here.
    if (variant != ExperimentVariants::CONTROL)
        logger.Warn("[Experiments] energy_vs_stamina: unknown variant '" + variant + "'; falling back to group A.");
    return EnergyStaminaGroup::A;
}

void ExperimentsInstaller::InstallBindings(Container& container)
{
    container.Single<ExperimentsGameServerApi, RpcServices>().As<IExperimentsApi>();
    container.Single<ExperimentCatalog>();
    container.Single<ExperimentOverrides>();
    container.Single<ExperimentsService>([](Container& c) {
        auto experiments = std::make_unique<ExperimentsService>(c.Get<IExperimentsApi>(), c.Get<IRestLogger>(),
                                                                c.Get<ExperimentOverrides>());
        c.Get<FreshFacts>().Keep(Fact::Experiments, *experiments, &ExperimentsService::FetchAsync);
        return experiments;
    });
    // One object under both types, so a Resolve called through IExperiment fixes the group that
    // EnergyVisibility asks for.
    container.Single<EnergyStaminaExperiment>(&Wire<EnergyStaminaExperiment>).As<IExperiment>();
    container.Single<EnergyVisibility>(&Wire<EnergyVisibility>);
}
