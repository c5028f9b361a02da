#include "localserver/core/Procedures.h"

#include <QCryptographicHash>

namespace {
constexpr int longestToken = 4096;
constexpr int longestText = 200;

/// A phone tells where messages reach it. Nothing is sent from here.
Json RegisterToken(Call& call)
{
    const QString token = call.Get<QString>("token");
    if (token.isEmpty() || token.size() > longestToken)
        throw Refusal("VALIDATION_ERROR", "common.validation");
    // A phone that changes hands gets no messages for its former owner: the token is the key.
    call.data.Run("INSERT OR REPLACE INTO push_tokens VALUES (?, ?, ?, ?)", token, call.account,
                  call.Get<QString>("platform").left(longestText), call.nowMs);
    return {{"success", true}};
}

/// What the game runs on. The id can open a guest's account, so only its digest is kept.
Json ReportDevice(Call& call)
{
    const QString id = call.Get<QString>("deviceId");
    const int memoryMb = call.Get<int>("memoryMb", 1);
    if (id.isEmpty() || memoryMb < 1)
        throw Refusal("VALIDATION_ERROR", "common.validation");
    Json device = Json::object();
    for (const char* name : {"deviceModel", "os", "gpu", "cpu", "appVersion"})
        if (const QString text = call.Get<QString>(name, {}); !text.isEmpty())
            device[name] = text.left(longestText);
    if (call.request.contains("memoryMb"))
        device["memoryMb"] = memoryMb;
    const QByteArray digest = QCryptographicHash::hash(id.toUtf8(), QCryptographicHash::Sha256).toHex();
    call.data.Run("INSERT OR REPLACE INTO devices VALUES (?, ?, ?, ?)", call.account, QString::fromLatin1(digest),
                  QString::fromUtf8(WriteJson(device)), call.nowMs);
    return {{"ok", true}};
}

const Feature devices{{
    .schema = "CREATE TABLE IF NOT EXISTS push_tokens (token TEXT PRIMARY KEY, account TEXT NOT NULL, "
              "platform TEXT NOT NULL, at INTEGER NOT NULL);"
              "CREATE TABLE IF NOT EXISTS devices (account TEXT, digest TEXT, report TEXT NOT NULL, "
              "at INTEGER NOT NULL, PRIMARY KEY (account, digest)) WITHOUT ROWID",
    .procedures = {{"fcm_register_token", RegisterToken}, {"analytics_report_device", ReportDevice}},
}};
}
