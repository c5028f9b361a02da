/*
 * Keeps the public configuration as one bundle that is replaced whole. The constructor takes the
 * copy stored in the preferences, FetchAsync asks IConfigApi for a new one, and the lookups read
 * whatever bundle is held then. ConfigGameServerApi does the asking by remote procedure and drops
 * null groups before the bundle gets any further, so the copy stored from it has none either.
 */
#include "server/config/ConfigService.h"

#include "engine/log/EngineLog.h"
#include "foundation/text/TextUtility.h"

namespace {
const QString prefsKey = QStringLiteral("tolvar.config.bundle");

/// The bundle on the wire, where a group can be null. One emptied group must not cost the game all others.
struct SentBundle
{
    qint64 Revision = 0;
    QString Hash;
    // With the optional, {"a": null, "b": {"x": 1}} reads as two groups, and GetPublicConfig
    // passes on only b.
    std::map<std::string, std::optional<std::map<std::string, Json>>> Config;
    static constexpr auto Fields()
    {
        using B = SentBundle;
        return FieldList(Field("revision", &B::Revision), Field("hash", &B::Hash), Field("config", &B::Config));
    }
};
}

UpdateGateDecision UpdateGate::Decide(const CheckUpdateResponse& verdict)
{
    if (verdict.Action == QStringLiteral("hard"))
        return UpdateGateDecision::BlockHard;
    if (verdict.Action == QStringLiteral("soft"))
        return UpdateGateDecision::ShowSoftThenContinue;
    return UpdateGateDecision::Continue;
}

Task<Result<CheckUpdateResponse>> ConfigGameServerApi::CheckUpdate(CheckUpdateRequest request, CancellationToken token)
{
    // The version goes in first: a number cannot bring a % mark that the second arg would take for
    // its place.
    return caller.CallAsync<CheckUpdateResponse>(
        QStringLiteral("config_check_update"), WriteJson(Json(request)),
        QStringLiteral("version=%1, store=%2").arg(request.Version).arg(request.Store), std::move(token));
}

Task<Result<PublicConfigBundle>> ConfigGameServerApi::GetPublicConfig(CancellationToken token)
{
    const Result<SentBundle> reply =
        co_await caller.CallAsync<SentBundle>(QStringLiteral("config_get_public"), "{}", QStringLiteral("-"), token);
    if (!reply.IsSuccess())
        co_return Result<PublicConfigBundle>::Fail(reply.Error());
    PublicConfigBundle bundle{reply.Value().Revision, reply.Value().Hash, {}};
    for (const auto& [name, values] : reply.Value().Config)
        if (values)
            bundle.Config.emplace(name, *values);
    co_return Result<PublicConfigBundle>::Ok(std::move(bundle));
}

// Members are set up in the order of their declaration, so preferences must stay above bundle in
// the class: LoadCached already reads it.
ConfigService::ConfigService(IConfigApi& api, IPreferences& preferences, IRestLogger& logger)
    : api(api), preferences(preferences), logger(logger), bundle(LoadCached())
{
}

ConfigService::BundlePointer ConfigService::LoadCached() const
{
    const QString text = preferences.GetString(prefsKey);
    if (text.isEmpty())
        return nullptr;
    try
    {
        return std::make_shared<PublicConfigBundle>(ParseJson(text).get<PublicConfigBundle>());
    }
    catch (const std::exception&)
    {
        // Stored text that cannot be read counts as none; the next successful fetch writes over
        // it.
        return nullptr;
    }
}

Task<bool> ConfigService::FetchAsync(CancellationToken token)
{
    const Result<PublicConfigBundle> reply = co_await api.GetPublicConfig(token);
    if (reply.IsSuccess())
    {
        // A new object each time, even for the same revision, so that TryGetValue sees another
        // pointer and drops its converted values. It has to be in place before Changed is raised,
        // as listeners read it.
        bundle = std::make_shared<PublicConfigBundle>(reply.Value());
        preferences.SetString(prefsKey, QString::fromUtf8(WriteJson(Json(*bundle))));
        preferences.Save();
        logger.Debug(QStringLiteral("[Config] bundle fetched (revision=%1).").arg(bundle->Revision));
        Changed.Raise();
        co_return true;
    }
    logger.Warn(QStringLiteral("[Config] fetch failed (%1); usingCached=%2.")
                    .arg(reply.Error().Key, TrueOrFalse(bundle != nullptr)));
    co_return false;
}

const std::map<std::string, Json>* ConfigService::Group(const std::string& group) const
{
    if (!bundle)
        return nullptr;
    const auto found = bundle->Config.find(group);
    return found == bundle->Config.end() ? nullptr : &found->second;
}

// A JSON null in the bundle comes back as a pointer to it, not as nullptr; Convert tests for both.
const Json* ConfigService::TryGet(const std::string& group, const std::string& key) const
{
    const auto* values = Group(group);
    if (!values)
        return nullptr;
    const auto found = values->find(key);
    return found == values->end() ? nullptr : &found->second;
}

void ConfigService::WarnUnreadable(const std::string& group, const std::string& key, const std::type_info& type,
                                   const char* why)
{
    logger.Warn("[Config] failed to read " + QString::fromStdString(group + "." + key) + " as " + ShortTypeName(type) +
                ": " + QString::fromUtf8(why));
}
