#pragma once

#include <QString>

#include <map>
#include <optional>
#include <type_traits>
#include <utility>

/// Why something did not succeed. The key picks the player's sentence, the code says what kind of failure it is, and
/// the debug message is for logs alone.
class GameServerError
{
public:
    using Parameters = std::map<QString, QString>;

    static inline const QString CODE_NETWORK = QStringLiteral("NETWORK"); // No answer, or too late.
    static inline const QString CODE_CLIENT = QStringLiteral("CLIENT");   // Decided on this device.
    static inline const Parameters EmptyParams;

    GameServerError();
    GameServerError(QString key, QString code, QString debugMessage = {}, Parameters params = {});
    static GameServerError Client(QString key, QString debugMessage = {});

    // Every outcome holds one: copied and ended in one place, not wherever something is asked.
    GameServerError(const GameServerError&);
    GameServerError(GameServerError&&) noexcept;
    GameServerError& operator=(const GameServerError&);
    GameServerError& operator=(GameServerError&&) noexcept;
    ~GameServerError();

    QString Key;
    QString Code;
    Parameters Params;
    QString DebugMessage;
    bool IsRetryable = false;
    /// Whether the server has read a procedure's call and says so itself. False for an error status, which a gateway
    /// may give as well; empty for what did not come from a procedure.
    std::optional<bool> StoodInReply;
    bool IsNetwork() const { return Code == CODE_NETWORK; }
};

/// The outcome of an operation: a value, or nothing for `Result<>`, or an error. Services never throw to their callers.
template <class T = void>
class Result
{
    struct Nothing
    {
    };
    using Stored = std::conditional_t<std::is_void_v<T>, Nothing, T>;

public:
    static Result Ok() requires std::is_void_v<T> { return Result(true, {}, {}); }
    static Result Ok(Stored value) requires(!std::is_void_v<T>) { return Result(true, std::move(value), {}); }
    static Result Fail(GameServerError error) { return Result(false, {}, std::move(error)); }

    bool IsSuccess() const { return isSuccess; }
    /// T's default after a failure.
    const Stored& Value() const requires(!std::is_void_v<T>) { return value; }
    /// An empty error after a success.
    const GameServerError& Error() const { return error; }

private:
    Result(bool isSuccess, Stored value, GameServerError error)
        : isSuccess(isSuccess), value(std::move(value)), error(std::move(error))
    {
    }

    bool isSuccess;
    Stored value;
    GameServerError error;
};

/// Told once of every network error, so that the player hears of it once.
class INetworkErrorNotifier
{
public:
    virtual ~INetworkErrorNotifier() = default;
    virtual void Notify(const GameServerError& error) = 0;
};
