/*
 * Gathers the public configuration from all features, tells a game whether its build is too old,
 * and adds this feature's own settings. GetPublic merges the groups, compares the result with the
 * stored text and raises the revision when they differ. Settings is called through the same list
 * as the other features' groups.
 */
#include "localserver/core/Procedures.h"
#include "localserver/core/ServerSettings.h"

namespace {
/// Every feature adds the groups that it owns; prices stand in one table for what is shown and what is charged.
Json GetPublic(Call& call)
{
    Json config = Json::object();
    for (const Feature::Parts& feature : Feature::All())
    {
        if (!feature.publicConfig)
            continue;
        const Json own = feature.publicConfig(call);
        // Several features can fill one group: update adds their keys to those already there. If
        // two give the same key, the later feature in the list wins.
        for (const auto& [group, values] : own.items())
            config[group].update(values);
    }
    // The game compares revisions to notice a change, so the revision follows the contents.
    const QByteArray text = WriteJson(config);
    const auto known = call.data.First("SELECT revision, text FROM public_config");
    // With nothing stored it starts at 0 and is raised below, so the first revision sent is 1.
    qint64 revision = known ? known->Number("revision") : 0;
    if (!known || known->Text("text").toUtf8() != text)
    {
        ++revision;
        // Emptied first, so that the table holds a single row and the query above needs no order.
        call.data.Run("DELETE FROM public_config");
        call.data.Run("INSERT INTO public_config VALUES (?, ?)", revision, QString::fromUtf8(text));
    }
    return {{"revision", revision}, {"hash", std::to_string(revision)}, {"config", config}};
}

Json CheckUpdate(Call& call)
{
    const int version = call.Get<int>("version", 0);
    const ServerSettings& settings = call.settings;
    // The minimum is asked first. With a minimum of 10 and a latest build of 12, build 9 gets
    // "hard", 10 and 11 get "soft" and 12 gets "ok". A call without a version counts as build 0.
    const char* action = version < settings.minimumBuild ? "hard" : version < settings.latestBuild ? "soft" : "ok";
    return {{"action", action},
            {"latestVersion", settings.latestBuild},
            {"minVersion", settings.minimumBuild},
            {"latestVersionName", QStringLiteral("1.%1.0").arg(settings.latestBuild)},
            {"storeUrl", "https://store.example/tolvar"},
            {"messageKey", ""},
            {"message", "نسخهٔ جدید تُلوار آماده است."},
            {"changeList", {"لیگ‌های جدید", "سرعت بیشتر", "رفع چند اشکال کوچک"}}};
}

// The outer names are the groups that GetPublic merges, so another feature can add keys to "links"
// or "splash". A changed text here also changes the stored configuration and so raises the
// revision at the next call.
Json Settings(Call&)
{
    return {
        {"assetPrefetch", {{"playerPhotoBatchSize", 20}}},
        {"links",
         {{"social_links",
           {{"telegram", "https://t.example/tolvar"},
            {"bale", "https://bale.example/tolvar"},
            {"eita", "https://eita.example/tolvar"}}}}},
        {"splash",
         {{"hints",
           {{{"message", "بازیکن خسته زودتر مصدوم می‌شود؛ پیش از بازی به او "
                         "استراحت "
                         "بده."},
             {"weight", 3},
             {"type", 0}},
            {{"message", "هر بازیکن در پست خودش بهترین است."}, {"weight", 2}, {"type", 0}},
            {{"message", "قراردادها را پیش از تمام شدنشان تمدید کن."}, {"weight", 2}, {"type", 0}},
            // While a match is prepared.
            {{"message", "اولین گل همیشه شیرین‌تر است."}, {"weight", 1}, {"type", 1}},
            {{"message", "بازیکن مصدوم را زود عوض کن؛ پنج تعویض داری."}, {"weight", 2}, {"type", 1}},
            {{"message", "بازیکن خارج از پست خودش، بخشی از قدرتش را از دست می‌دهد."}, {"weight", 2}, {"type", 1}},
            {{"message", "عجله داری؟ سرعت بازی را خودت انتخاب کن."}, {"weight", 2}, {"type", 1}},
            {{"message", "داور سوتش را پیدا کرد؛ الان شروع می‌شود…"}, {"weight", 1}, {"type", 1}},
            // Before the second half.
            {{"message", "نیمه دوم مال کسی است که نفس دارد."}, {"weight", 2}, {"type", 2}},
            {{"message", "زمین‌ها عوض شد؛ دروازه حریف آن طرف است!"}, {"weight", 1}, {"type", 2}},
            {{"message", "بین دو نیمه تعویض کن؛ بازی نمی‌ایستد."}, {"weight", 1}, {"type", 2}}}}}}};
}

const Feature config{{
    .schema = "CREATE TABLE IF NOT EXISTS public_config (revision INTEGER, text TEXT)",
    .order = 10,
    .procedures = {{"config_get_public", GetPublic}, {"config_check_update", CheckUpdate}},
    .publicConfig = Settings,
}};
}
