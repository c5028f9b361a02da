/*
 * Turns failures into GameServerError values and exceptions. An error status goes through
 * ExceptionMapper::Throw, which gets a code and key from the parser and picks the exception class
 * by them. A reply with an error in its body goes through TryParseEnvelope, which returns the
 * error and throws nothing. MapNetwork serves failures that have no status, and leaves the
 * throwing to its caller.
 */
#include "server/errors/GameServerExceptions.h"

#include "engine/json/Json.h"

namespace {
using Codes = GameServerServerException;

// Null gives a null QString, which as a code makes the GameServerError constructor fall back to
// CODE_CLIENT. Other kinds that are not strings are kept as their JSON text.
QString TextOf(const Json& value)
{
    if (value.is_null())
        return {};
    return value.is_string() ? value.get<QString>() : QString::fromUtf8(WriteJson(value));
}

// A member of the wrong type counts as missing, so a numeric "key" gives `otherwise`.
QString StringMember(const Json& object, const char* name, const QString& otherwise)
{
    const auto found = object.find(name);
    return found != object.end() && found->is_string() ? found->get<QString>() : otherwise;
}
}

GameServerError GameServerErrorParser::FromServerMessage(const QString& rawMessage, int statusCode)
{
    const auto make = [&](const QString& code, const char* key) {
        return GameServerError(QString::fromLatin1(key), code, rawMessage);
    };
    switch (statusCode)
    {
    case 400:
        return make(Codes::CODE_VALIDATION_ERROR, "common.validation");
    case 401:
        return make(Codes::CODE_UNAUTHENTICATED, "common.unauthenticated");
    case 403:
        return make(Codes::CODE_PERMISSION_DENIED, "common.unauthenticated");
    case 404:
        return make(Codes::CODE_NOT_FOUND, "common.not_found");
    case 409:
        // The empty key takes a conflict past the key test in Throw, so it leaves as a plain
        // GameServerException with status 409.
        return make(Codes::CODE_CONFLICT, "");
    case 429:
        return make(Codes::CODE_RESOURCE_EXHAUSTED, "common.rate_limited");
    default:
        return make(Codes::CODE_INTERNAL, "common.internal");
    }
}

std::optional<GameServerError> GameServerErrorParser::TryParseEnvelope(const QByteArray& payload)
{
    // Nearly every reply is none: a search costs far less than parsing it twice.
    if (!payload.contains("__error"))
        return {};
    // The last argument turns parse exceptions off: malformed text gives a discarded value, which
    // fails the object test below.
    const Json root = Json::parse(payload.begin(), payload.end(), nullptr, false);
    if (!root.is_object())
        return {};
    const auto envelope = root.find("__error");
    if (envelope == root.end() || !envelope->is_object())
        return {};
    const auto code = envelope->find("code");
    // An envelope must have a code to count as an error; a null one is enough.
    if (code == envelope->end())
        return {};
    GameServerError::Parameters params;
    if (const auto given = envelope->find("params"); given != envelope->end() && given->is_object())
        for (const auto& [name, value] : given->items())
            params[QString::fromStdString(name)] = TextOf(value);
    GameServerError error(StringMember(*envelope, "key", {}), TextOf(*code),
                          StringMember(*envelope, "message", QString::fromUtf8(payload)), std::move(params));
    // Makes IsAnswer true for this error, even with code INTERNAL, unless its code is NETWORK.
    error.StoodInReply = true;
    return error;
}

void ExceptionMapper::Throw(const ApiResponseException& reply)
{
    GameServerError error = GameServerErrorParser::FromServerMessage(QString::fromUtf8(reply.what()), reply.StatusCode);
    // Holds its own copy of the reply, so the cause outlives the caller's object.
    const std::exception_ptr inner = std::make_exception_ptr(reply);
    // Taking the exception as `auto` keeps its concrete type in the throw, so handlers for the
    // derived classes match. The error is moved out, which is why its message is copied
    // beforehand.
    const auto throwWith = [&error](auto exception) {
        exception.Error = std::move(error);
        throw exception;
    };
    const QString message = error.DebugMessage;
    if (error.Code == Codes::CODE_UNAUTHENTICATED || error.Code == Codes::CODE_PERMISSION_DENIED)
        throwWith(GameServerAuthException(message, inner));
    if (error.Code == Codes::CODE_NOT_FOUND)
        throwWith(GameServerNotFoundException(message, inner));
    // Must follow the two tests above, because those errors have keys too. A 429 or a 500 ends
    // here.
    if (!error.Key.isEmpty())
        throwWith(GameServerServerException(error.Code, message, inner));
    throwWith(GameServerException(message, reply.StatusCode, inner));
    std::abort(); // Every way out throws.
}

// CODE_NETWORK makes the error retryable and keeps ShowError silent about it.
GameServerNetworkException ExceptionMapper::MapNetwork(const QString& message, std::exception_ptr inner)
{
    GameServerNetworkException exception(message, std::move(inner));
    exception.Error = GameServerError(QStringLiteral("client.no_internet"), GameServerError::CODE_NETWORK, message);
    return exception;
}
