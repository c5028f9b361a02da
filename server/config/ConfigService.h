/*
 * Describes the configuration bundle, the update check and the service that hands out single
 * values. Each struct lists its members in Fields() under their names in JSON. ConfigService looks
 * a value up by group and key, and TryGetValue turns it into the wanted type and keeps the result
 * until the bundle changes. Raw pointers from Group and TryGet reach into the bundle held at that
 * moment, so they must not outlive it; a copy of Current() keeps it alive.
 */
#pragma once

#include "engine/events/Event.h"
#include "engine/preferences/IPreferences.h"
#include "server/rpc/GameServerRpcCaller.h"

#include <any>
#include <map>
#include <tuple>
#include <typeindex>

struct PublicConfigBundle
{
    qint64 Revision = 0;
    QString Hash;
    // Group name, then key, then the raw value. Values stay Json because their types differ and
    // are known only to the reader.
    std::map<std::string, std::map<std::string, Json>> Config;
    static constexpr auto Fields()
    {
        using B = PublicConfigBundle;
        return FieldList(Field("revision", &B::Revision), Field("hash", &B::Hash), Field("config", &B::Config));
    }
};

struct CheckUpdateRequest
{
    int Version = 0;
    QString Store;
    static constexpr auto Fields()
    {
        return FieldList(Field("version", &CheckUpdateRequest::Version), Field("store", &CheckUpdateRequest::Store));
    }
};
struct CheckUpdateResponse
{
    // UpdateGate::Decide compares this with exact case: "Hard" is not "hard" and lets the player
    // on.
    QString Action;
    int LatestVersion = 0;
    int MinVersion = 0;
    QString LatestVersionName;
    QString StoreUrl;
    QString MessageKey;
    QString Message;
    std::vector<QString> ChangeList;
    static constexpr auto Fields()
    {
        using R = CheckUpdateResponse;
        return FieldList(Field("action", &R::Action), Field("latestVersion", &R::LatestVersion),
                         Field("minVersion", &R::MinVersion), Field("latestVersionName", &R::LatestVersionName),
                         Field("storeUrl", &R::StoreUrl), Field("messageKey", &R::MessageKey),
                         Field("message", &R::Message), Field("changeList", &R::ChangeList));
    }
};

enum class UpdateGateDecision
{
    Continue = 0,
    ShowSoftThenContinue = 1,
    BlockHard = 2,
};
class UpdateGate
{
public:
    /// The server decides; everything but exactly "hard" and "soft" lets the player on.
    static UpdateGateDecision Decide(const CheckUpdateResponse& verdict);
};

class IConfigApi
{
public:
    virtual ~IConfigApi() = default;
    virtual Task<Result<CheckUpdateResponse>> CheckUpdate(CheckUpdateRequest request, CancellationToken token) = 0;
    virtual Task<Result<PublicConfigBundle>> GetPublicConfig(CancellationToken token) = 0;
};
class ConfigGameServerApi : public IConfigApi
{
public:
    explicit ConfigGameServerApi(const RpcServices& services) : caller(services) {}
    Task<Result<CheckUpdateResponse>> CheckUpdate(CheckUpdateRequest request, CancellationToken token) override;
    Task<Result<PublicConfigBundle>> GetPublicConfig(CancellationToken token) override;

private:
    GameServerRpcCaller caller;
};

/// The game's tunable values, by group and key. Every reader brings its own default for a value that is not there.
class ConfigService
{
public:
    using BundlePointer = std::shared_ptr<const PublicConfigBundle>;

    ConfigService(IConfigApi& api, IPreferences& preferences, IRestLogger& logger);
    // Cancels the token that Life() gives out, so work begun with it can stop before it touches a
    // service that is gone.
    ~ConfigService() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// Other values have come. Whoever shows a price reads it again.
    Event<> Changed;

    /// Null before anything was ever fetched. A reader that keeps what it derived compares this pointer.
    const BundlePointer& Current() const { return bundle; }
    /// False when nothing came: the copy of the last time goes on.
    Task<bool> FetchAsync(CancellationToken token);
    const std::map<std::string, Json>* Group(const std::string& group) const;
    const Json* TryGet(const std::string& group, const std::string& key) const;

    /// Converted once for each bundle; a value that cannot be read is as one that is missing, with one warning.
    template <class T>
    std::optional<T> TryGetValue(const std::string& group, const std::string& key)
    {
        // Without a stored bundle both pointers start as null, so values missing before the first
        // fetch are cached too; the fetch then changes the pointer, and they are cleared here.
        if (cacheSource != bundle)
        {
            typedCache.clear();
            cacheSource = bundle;
        }
        // The type is part of the key: one value read as int and as double makes two entries, and
        // the any_cast below meets just the type that was put in.
        const auto [entry, isNew] = typedCache.try_emplace({group, key, typeid(T)});
        // An empty result is stored as well, which keeps an unreadable value from being converted
        // and warned about at each read.
        if (isNew)
            entry->second = Convert<T>(group, key);
        return std::any_cast<std::optional<T>>(entry->second);
    }

private:
    template <class T>
    std::optional<T> Convert(const std::string& group, const std::string& key)
    {
        const Json* raw = TryGet(group, key);
        if (!raw || raw->is_null())
            return {};
        try
        {
            return raw->get<T>();
        }
        catch (const std::exception& e)
        {
            WarnUnreadable(group, key, typeid(T), e.what());
            return {};
        }
    }
    void WarnUnreadable(const std::string& group, const std::string& key, const std::type_info& type, const char* why);
    BundlePointer LoadCached() const;

    IConfigApi& api;
    IPreferences& preferences;
    IRestLogger& logger;
    BundlePointer bundle;
    // Shares ownership of the bundle the cache was filled from. That keeps its address taken, so a
    // new bundle cannot get the same one and pass for the old.
    BundlePointer cacheSource;
    std::map<std::tuple<std::string, std::string, std::type_index>, std::any> typedCache;
    CancellationSource life;
};

struct ActionPrices
{
    int ChangeClubName = 0;
    int OptimizeLineup = 0;
    static constexpr auto Fields()
    {
        return FieldList(Field("changeClubName", &ActionPrices::ChangeClubName),
                         Field("optimizeLineup", &ActionPrices::OptimizeLineup));
    }
};
struct EconomyRatesConfig
{
    qint64 CoinMoney = 0;
    qint64 CoinToken = 0;
    static constexpr auto Fields()
    {
        // These JSON names have underscores, unlike those of ActionPrices; a changed spelling
        // would no longer match the stored or sent value.
        return FieldList(Field("coin_money", &EconomyRatesConfig::CoinMoney),
                         Field("coin_token", &EconomyRatesConfig::CoinToken));
    }
};
struct KitBundle
{
    qint64 Coins = 0;
    qint64 Kits = 0;
    static constexpr auto Fields()
    {
        return FieldList(Field("coins", &KitBundle::Coins), Field("kits", &KitBundle::Kits));
    }
};
struct KitConversionConfig
{
    // Optional, so that an absent bundle can be told from one of 0 coins and 0 kits.
    std::optional<KitBundle> Stamina;
    std::optional<KitBundle> Health;
    static constexpr auto Fields()
    {
        return FieldList(Field("stamina_point", &KitConversionConfig::Stamina),
                         Field("health_point", &KitConversionConfig::Health));
    }
};
/// What matches and trainings cost. The server reckons with it; the game doesn't yet.
struct StaminaDrainConfig
{
    // Matches are listed by a text key, while the trainings below have one member for each kind,
    // so a new match key needs no change here and a new training does.
    std::map<std::string, int> FullMatch;
    std::map<std::string, int> Substitute;
    int TrainingLight = 0;
    int TrainingMedium = 0;
    int TrainingHard = 0;
    static constexpr auto Fields()
    {
        using C = StaminaDrainConfig;
        return FieldList(Field("fullMatch", &C::FullMatch), Field("substitute", &C::Substitute),
                         Field("trainingLight", &C::TrainingLight), Field("trainingMedium", &C::TrainingMedium),
                         Field("trainingHard", &C::TrainingHard));
    }
};
