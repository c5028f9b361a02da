/*
 * Declares the exceptions used on the way to the server, and the two helpers that create their
 * contents. ApiResponseException is the input: it stands outside the GameServerException family,
 * so a handler for that family does not catch it, and ExceptionMapper::Throw converts it into a
 * member of the family. Handlers for the derived classes must come before one for
 * GameServerException, or the base takes them all.
 */
#pragma once

#include "server/errors/Result.h"

#include <exception>
#include <optional>
#include <stdexcept>

/// How the road to the server fails inside itself. Beyond the remote-procedure caller there are only `Result`s.
class GameServerException : public std::runtime_error
{
public:
    GameServerException(const QString& message, int statusCode, std::exception_ptr inner)
        : std::runtime_error(message.toStdString()), StatusCode(statusCode), Inner(std::move(inner))
    {
    }
    // The constructor stored the text as UTF-8, so it has to be decoded as UTF-8 for non-Latin
    // messages to survive.
    QString Message() const { return QString::fromUtf8(what()); }

    // Is 0 in server and network exceptions, so it can't be used alone to tell what the server
    // replied.
    int StatusCode;
    // The cause, to be rethrown with std::rethrow_exception when its details are needed; check it
    // for null first.
    std::exception_ptr Inner;
    // Empty unless set: ExceptionMapper fills it both in Throw and in MapNetwork.
    std::optional<GameServerError> Error; // attached after construction
};

class GameServerAuthException final : public GameServerException
{
public:
    // The status is fixed, so a 403 mapped by Throw also shows 401 here; Error->Code tells the two
    // apart.
    GameServerAuthException(const QString& message, std::exception_ptr inner)
        : GameServerException(message, 401, std::move(inner))
    {
    }
};

class GameServerNotFoundException final : public GameServerException
{
public:
    GameServerNotFoundException(const QString& message, std::exception_ptr inner)
        : GameServerException(message, 404, std::move(inner))
    {
    }
};

// For error statuses with a key that are neither about sign-in nor about a missing thing. The real
// status, such as 429, is found only in Inner.
class GameServerServerException : public GameServerException
{
public:
    static inline const QString CODE_NOT_FOUND = QStringLiteral("NOT_FOUND");
    static inline const QString CODE_PERMISSION_DENIED = QStringLiteral("PERMISSION_DENIED");
    static inline const QString CODE_UNAUTHENTICATED = QStringLiteral("UNAUTHENTICATED");
    static inline const QString CODE_CONFLICT = QStringLiteral("CONFLICT");
    static inline const QString CODE_VALIDATION_ERROR = QStringLiteral("VALIDATION_ERROR");
    // This text and that of CODE_INTERNAL are repeated as literals in the GameServerError
    // constructor, which derives IsRetryable from them; change both places together.
    static inline const QString CODE_RESOURCE_EXHAUSTED = QStringLiteral("RESOURCE_EXHAUSTED");
    static inline const QString CODE_INTERNAL = QStringLiteral("INTERNAL");

    GameServerServerException(QString code, const QString& message, std::exception_ptr inner)
        : GameServerException(message, 0, std::move(inner)), Code(std::move(code))
    {
    }
    QString Code;
};

class GameServerNetworkException final : public GameServerException
{
public:
    GameServerNetworkException(const QString& message, std::exception_ptr inner)
        : GameServerException(message, 0, std::move(inner))
    {
    }
};

/// The server answered with an error status.
class ApiResponseException : public std::runtime_error
{
public:
    ApiResponseException(int statusCode, const QString& message)
        : std::runtime_error(message.toStdString()), StatusCode(statusCode)
    {
    }
    int StatusCode;
};

class GameServerErrorParser
{
public:
    // A status without its own case, such as 503, gives CODE_INTERNAL. StoodInReply stays empty.
    static GameServerError FromServerMessage(const QString& rawMessage, int statusCode);
    /// A reply that came well may still report an error, under "__error". Nothing when it doesn't.
    static std::optional<GameServerError> TryParseEnvelope(const QByteArray& payload);
};

class ExceptionMapper
{
public:
    /// Throws the exception that stands for an error reply.
    [[noreturn]] static void Throw(const ApiResponseException& reply);
    static GameServerNetworkException MapNetwork(const QString& message, std::exception_ptr inner);
};
