#pragma once

#include "engine/container/Container.h"
#include "engine/tasks/SingleFlight.h"
#include "services/formation/FormationApi.h"
#include "simulation/positions/IFormationSource.h"

#include <functional>
#include <map>
#include <optional>

/// The formations that a club may play and what the server says about positions. Both are fetched once, and kept only
/// when both have come.
class FormationService : public IFormationSource
{
public:
    FormationService(IFormationApi& api, IRestLogger& logger) : api(api), logger(logger) {}
    ~FormationService() override { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// Ends once a load has been tried. After a failure the next request tries again. Everybody shares it, so it goes
    /// on when one of them has left.
    Task<> EnsureLoadedAsync(CancellationToken token);
    Task<Result<FormationModel>> GetFormationAsync(int id, CancellationToken token);
    Task<Answer> FindFormationAsync(int id, CancellationToken token) override;

    // What is there already; null before the load.
    const std::vector<FormationModel>* Formations() const { return cachedFormations ? &*cachedFormations : nullptr; }
    const FormationModel* FindFormation(int id) const;
    const PositionConfig* Positions() const { return cachedPositionConfig ? &*cachedPositionConfig : nullptr; }

    // These hand over what is asked for, once, when it is there. They return at once.
    void BindFormation(int id, std::function<void(const FormationModel&)> onResult, CancellationToken token);
    void BindFormations(std::function<void(const std::vector<FormationModel>&)> onResult, CancellationToken token);
    void BindPositionConfig(std::function<void(const PositionConfig&)> onResult, CancellationToken token);

    /// A striker when the configuration is missing or does not know the position.
    PositionCategory GetPositionCategory(const PositionConfig* config, PositionCode code) const;
    /// Whether one of a player's positions belongs to this line.
    bool PlaysIn(PositionCategory line, const std::vector<PositionCode>& preferred) const;
    /// Each code once, in the order of its first place.
    static std::vector<PositionCode> DeduplicateByDisplayGroup(const std::vector<PositionCode>& positions);
    /// A player without preferred positions is at home everywhere.
    static bool IsOutOfPreferredPosition(PositionCode slot, const std::vector<PositionCode>& preferred);

private:
    template <class T>
    struct Delivery
    {
        std::function<const T*()> find;
        std::function<void(const T&)> onResult;
        std::function<void()> onMissing;
        QString name; // for the log
    };
    template <class T>
    Task<> DeliverAsync(Delivery<T> delivery, CancellationToken token);
    Task<> FetchAsync();

    IFormationApi& api;
    IRestLogger& logger;
    std::optional<std::vector<FormationModel>> cachedFormations; // in the server's order
    std::map<int, const FormationModel*> formationsById;
    std::optional<PositionConfig> cachedPositionConfig;
    SingleFlight loading;
    CancellationSource life;
};

struct FormationInstaller
{
    static void InstallBindings(Container& container);
};
