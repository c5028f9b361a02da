/*
 * Defines attributes whose details are carried as JSON text, so that one model can hold
 * differently shaped metas. A reader looks at the type, then parses the text into the matching
 * struct, such as TrainingMeta. UniqueAttributeService fetches models through IUniqueAttributeApi
 * and hands them to callbacks, so the source can be exchanged without touching its users.
 */
#pragma once

#include "engine/json/Json.h"
#include "engine/log/IRestLogger.h"
#include "engine/tasks/Task.h"

#include <functional>
#include <vector>

/// Something special about a card. `Meta` is a JSON text whose form depends on the type.
struct UniqueAttributeModel
{
    int Id = 0;
    QString Type;
    QString Meta;

    // The caller must pick the T that belongs to `Type`, as nothing here compares the two. The
    // text is parsed anew on each call, so keep the result if it is needed often.
    template <class T>
    T ParseMeta() const
    {
        return ParseJson(Meta).get<T>();
    }
    static constexpr auto Fields()
    {
        using M = UniqueAttributeModel;
        return FieldList(Field("id", &M::Id), Field("type", &M::Type), Field("meta", &M::Meta));
    }
};

// Both lists are indexed by level, in step with those of TrainingMeta.
struct XpBoostCost
{
    std::vector<int> Coins;
    std::vector<int> Gems;
    static constexpr auto Fields()
    {
        return FieldList(Field("coins", &XpBoostCost::Coins), Field("gems", &XpBoostCost::Gems));
    }
};
/// The meta of a "Training" attribute. Every list has an entry for each level.
struct TrainingMeta
{
    // Also the length that the lists below are expected to have; nothing here checks it.
    int MaxLevel = 0;
    std::vector<int> XpPerLevel;
    std::vector<int> UpgradePricePerLevel;
    XpBoostCost XpBoostCostPerLevel;
    std::vector<int> DurationPerLevel;
    static constexpr auto Fields()
    {
        using M = TrainingMeta;
        // These keys are used for writing the catalogue's metas and for parsing them, so both
        // directions change together.
        return FieldList(Field("maxLevel", &M::MaxLevel), Field("xpPerLevel", &M::XpPerLevel),
                         Field("upgradePricePerLevel", &M::UpgradePricePerLevel),
                         Field("xpBoostCostPerLevel", &M::XpBoostCostPerLevel),
                         Field("durationPerLevel", &M::DurationPerLevel));
    }
};

class IUniqueAttributeApi
{
public:
    virtual ~IUniqueAttributeApi() = default;
    /// Throws for an unknown id.
    virtual Task<UniqueAttributeModel> GetUniqueAttribute(int id, CancellationToken token) = 0;
    /// Leaves unknown ids out.
    virtual Task<std::vector<UniqueAttributeModel>> ListUniqueAttributes(std::vector<int> ids,
                                                                         CancellationToken token) = 0;
};

/// The catalogue that the game is built with; no server has one.
class UniqueAttributeApiDummy : public IUniqueAttributeApi
{
public:
    Task<UniqueAttributeModel> GetUniqueAttribute(int id, CancellationToken token) override;
    Task<std::vector<UniqueAttributeModel>> ListUniqueAttributes(std::vector<int> ids,
                                                                 CancellationToken token) override;
};

class UniqueAttributeService
{
public:
    using OnAttribute = std::function<void(const UniqueAttributeModel&)>;
    using OnAttributes = std::function<void(const std::vector<UniqueAttributeModel>&)>;

    UniqueAttributeService(IUniqueAttributeApi& api, IRestLogger& logger) : api(api), logger(logger) {}
    // Cancels the token that was given to every delivery, since those may still be running when
    // the service goes.
    ~UniqueAttributeService() { life.Cancel(); }
    void BindUniqueAttribute(int id, OnAttribute onReady, CancellationToken token);
    void BindUniqueAttributes(std::vector<int> ids, OnAttributes onReady, CancellationToken token);

private:
    // Both references are borrowed: the api and the logger must outlive the service.
    IUniqueAttributeApi& api;
    IRestLogger& logger;
    CancellationSource life;
};
