/*
 * Loads the formations and the position config together, keeps them, and serves later questions
 * from memory. Each asynchronous request first goes through EnsureLoadedAsync, which starts a
 * fetch or joins the one under way, and then looks in the cache. The Bind methods wrap a lookup
 * and its callbacks in a Delivery, and DeliverAsync runs it after the load. A failed fetch is
 * logged and leaves the cache empty, so requests find nothing rather than receive the fetch error.
 */
#include "services/formation/FormationService.h"

#include "engine/container/Wire.h"
#include "engine/log/EnumName.h"
#include "simulation/positions/PositionAffinityCalculator.h"

#include <algorithm>

// The caller's token is left out on purpose of sharing: one load serves several callers, and none
// of them can stop it for the rest. Whoever cares about its own token checks it after the wait, as
// DeliverAsync does.
Task<> FormationService::EnsureLoadedAsync(CancellationToken)
{
    if (cachedFormations)
        return Done();
    return loading.Run([this] { return FetchAsync(); });
}

Task<> FormationService::FetchAsync()
{
    // Both requests are made before either is awaited, and with empty tokens, since the load
    // belongs to no single caller.
    const Task<Result<std::vector<FormationModel>>> listing = api.ListFormations({});
    const Task<Result<PositionConfig>> configuring = api.GetPositionConfig({});
    const Result<std::vector<FormationModel>> formations = co_await listing;
    const Result<PositionConfig> config = co_await configuring;
    // Only one error is logged: when both requests fail, the one about the formations.
    if (!formations.IsSuccess())
        logger.Error("Failed to fetch formations: " + formations.Error().DebugMessage);
    else if (!config.IsSuccess())
        logger.Error("Failed to fetch position config: " + config.Error().DebugMessage);
    else
    {
        // Both caches are filled in one go without a wait between them, so no other task on this
        // thread sees one without the other.
        cachedFormations = formations.Value();
        cachedPositionConfig = config.Value();
        // The map points into cachedFormations, so it is built only after the list has its final
        // place. Changing or replacing that list later would leave these pointers dangling unless
        // the map is rebuilt too.
        formationsById.clear();
        for (const FormationModel& formation : *cachedFormations)
            formationsById[formation.Id] = &formation;
    }
}

const FormationModel* FormationService::FindFormation(int id) const
{
    const auto found = formationsById.find(id);
    return found == formationsById.end() ? nullptr : found->second;
}

// The formation is copied into the result, so the caller may keep it. After a failed load the map
// is empty and the answer is the same not-found error as for an unknown id.
Task<Result<FormationModel>> FormationService::GetFormationAsync(int id, CancellationToken token)
{
    co_await EnsureLoadedAsync(token);
    const FormationModel* formation = FindFormation(id);
    co_return formation ? Result<FormationModel>::Ok(*formation) : Result<FormationModel>::Fail(FormationNotFound(id));
}

// Turns the Result into an Answer: a formation with no text, or no formation and the error's debug
// message.
Task<IFormationSource::Answer> FormationService::FindFormationAsync(int id, CancellationToken token)
{
    const Result<FormationModel> result = co_await GetFormationAsync(id, std::move(token));
    co_return result.IsSuccess() ? Answer{result.Value(), {}} : Answer{std::nullopt, result.Error().DebugMessage};
}

template <class T>
Task<> FormationService::DeliverAsync(Delivery<T> delivery, CancellationToken token)
{
    // Taken before the first wait, because the handlers below may run when the service is being
    // destroyed. They ask this local copy before they touch the logger, which is reached through
    // the service.
    const CancellationToken alive = life.Token();
    try
    {
        const Task<> loaded = EnsureLoadedAsync(token);
        co_await loaded;
        // The load takes no notice of the token, so a caller that left meanwhile is caught here,
        // and neither callback runs.
        if (token.IsCancelled())
            co_return;
        if (const T* value = delivery.find())
            delivery.onResult(*value);
        else
            delivery.onMissing();
    }
    catch (const Cancelled&)
    {
        if (!alive.IsCancelled())
            logger.Debug("Bind " + delivery.name + " canceled");
    }
    catch (...)
    {
        // An exception thrown by onResult or onMissing ends here as well, not only one from the
        // load.
        if (!alive.IsCancelled())
            logger.Error(std::current_exception(), "Failed to serve " + delivery.name);
    }
}

void FormationService::BindFormation(int id, std::function<void(const FormationModel&)> onResult,
                                     CancellationToken token)
{
    // Without a callback there is nobody to serve, so not even a load is begun.
    if (!onResult)
        return;
    // The lookup is a function, not a pointer taken now, because the cache may still be empty
    // until DeliverAsync has waited for the load.
    Delivery<FormationModel> delivery{
        [this, id] { return FindFormation(id); }, std::move(onResult),
        [this, id] { logger.Warn(QStringLiteral("Formation %1 not found in cache").arg(id)); },
        QStringLiteral("formation")};
    Forget(DeliverAsync(std::move(delivery), std::move(token)));
}

void FormationService::BindFormations(std::function<void(const std::vector<FormationModel>&)> onResult,
                                      CancellationToken token)
{
    if (!onResult)
        return;
    Delivery<std::vector<FormationModel>> delivery{[this] { return Formations(); }, std::move(onResult),
                                                   [this] { logger.Error(QStringLiteral("Formations unavailable")); },
                                                   QStringLiteral("formations")};
    Forget(DeliverAsync(std::move(delivery), std::move(token)));
}

void FormationService::BindPositionConfig(std::function<void(const PositionConfig&)> onResult, CancellationToken token)
{
    if (!onResult)
        return;
    Delivery<PositionConfig> delivery{[this] { return Positions(); }, std::move(onResult),
                                      [this] { logger.Error(QStringLiteral("Position config unavailable")); },
                                      QStringLiteral("position config")};
    Forget(DeliverAsync(std::move(delivery), std::move(token)));
}

PositionCategory FormationService::GetPositionCategory(const PositionConfig* config, PositionCode code) const
{
    // No warning here: a missing config is normal before the load, while a code absent from a
    // loaded config is logged below.
    if (!config)
        return PositionCategory::Striker;
    const auto entry = std::ranges::find(config->Positions, code, &PositionEntry::Code);
    if (entry != config->Positions.end())
        return entry->Category;
    logger.Warn(QStringLiteral("Position %1 not found in PositionConfig, defaulting to Striker").arg(EnumName(code)));
    return PositionCategory::Striker;
}

// False for an empty list. Before the config is loaded each code counts as a striker, so {GK}
// plays in the Striker line and in no other.
bool FormationService::PlaysIn(PositionCategory line, const std::vector<PositionCode>& preferred) const
{
    return std::ranges::any_of(preferred,
                               [&](PositionCode code) { return GetPositionCategory(Positions(), code) == line; });
}

// Compares the codes themselves: {ST, GK, ST} becomes {ST, GK}.
std::vector<PositionCode> FormationService::DeduplicateByDisplayGroup(const std::vector<PositionCode>& positions)
{
    std::vector<PositionCode> once;
    for (const PositionCode code : positions)
        if (std::ranges::find(once, code) == once.end())
            once.push_back(code);
    return once;
}

// Asks for the exact code, not the line: a neighbouring position in the same line still counts as
// out of place.
bool FormationService::IsOutOfPreferredPosition(PositionCode slot, const std::vector<PositionCode>& preferred)
{
    return !preferred.empty() && std::ranges::find(preferred, slot) == preferred.end();
}

void FormationInstaller::InstallBindings(Container& container)
{
    // This line decides where formations come from: FormationService gets its IFormationApi
    // through this binding.
    container.Single<FormationGameServerApi>(&Wire<FormationGameServerApi>).As<IFormationApi>();
    container.Single<FormationService>(&Wire<FormationService>).As<IFormationSource>();
    container.Single<PositionAffinityCalculator>();
}
