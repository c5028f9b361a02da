#pragma once

#include "engine/json/Json.h"
#include "engine/random/Random.h"
#include "localserver/core/Database.h"

#include <QStringList>

#include <functional>
#include <map>
#include <set>
#include <stdexcept>
#include <utility>
#include <vector>

/// "No", in a form that the game can word. What the call changed is undone, unless `keepChanges` says otherwise.
struct Refusal : std::runtime_error
{
    Refusal(const char* code, const char* key, Json params = Json::object(), bool keepChanges = false)
        : std::runtime_error(key), code(code), params(std::move(params)), keepChanges(keepChanges)
    {
    }
    std::string code;
    Json params;
    bool keepChanges;
};

class ServerSettings;
class Tokens;

/// One call of a procedure: who asks what, when, and all that the answer may touch.
struct Call
{
    Database& data;
    ServerSettings& settings;
    IRandom& random;
    qint64 nowMs;
    QString account; // the caller's, from his token; empty while none is needed
    const Json& request;
    QString address; // "http://127.0.0.1:7350", for links to this server
    const Tokens& tokens;
    bool isByDeviceLink = false; // the session began through a device that is linked to the account

    /// A member of the request; a refusal when it is missing or of another kind.
    template <class T>
    T Get(const char* name) const
    {
        const auto member = request.find(name);
        if (member == request.end() || member->is_null())
            throw Refusal("VALIDATION_ERROR", "common.validation");
        // "true" and 1e300 would turn into whole numbers without a word.
        if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>)
            if (!member->is_number_integer() || !std::in_range<T>(member->template get<qint64>()))
                throw Refusal("VALIDATION_ERROR", "common.validation");
        try
        {
            return member->template get<T>();
        }
        catch (const std::exception&)
        {
            throw Refusal("VALIDATION_ERROR", "common.validation");
        }
    }
    template <class T>
    T Get(const char* name, T otherwise) const
    {
        const auto member = request.find(name);
        return member == request.end() || member->is_null() ? otherwise : Get<T>(name);
    }
};

/// A folder of the server: its tables, its procedures, and what it gives a new account. It enrols itself:
///
///     static const Feature wallet{{
///         .schema = "CREATE TABLE IF NOT EXISTS wallets (…)",
///         .onNewAccount = [](Call& call) { … },
///         .procedures = {{"wallet_get", [](Call& call) -> Json { … }}},
///     }};
class Feature
{
public:
    using Handler = std::function<Json(Call&)>;
    struct Parts
    {
        const char* schema = "";
        /// Once for each data file, before the first call.
        std::function<void(Call&)> onFirstStart;
        /// Inside the transaction that makes the account. Lower numbers come first.
        std::function<void(Call&)> onNewAccount;
        int order = 100;
        std::map<QString, Handler> procedures;
        /// What programs on this machine may ask without an account: "store/buy". A GET's query is the request. A
        /// refusal is a status 409.
        std::map<QString, Handler> localPaths;
        /// Part of the public configuration: groups of keys.
        std::function<Json(Call&)> publicConfig;
    };
    explicit Feature(Parts parts);
    static const std::vector<Parts>& All();
    static const Handler* Find(const QString& procedure);
    static const Handler* FindLocal(const QString& path);

private:
    static std::vector<Parts>& Enrolled();
};
