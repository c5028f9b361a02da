/*
 * Carries the outcome of an advert operation as a value or an error, and converts game server
 * results into that form.
 */
#pragma once

#include "server/errors/Result.h"

class AdError
{
public:
    AdError() = default;
    AdError(QString code, QString message) : Code(std::move(code)), Message(std::move(message)) {}
    QString Code;
    QString Message;
};

/// The outcome of an operation of the advert layer.
template <class T>
class AdResult
{
public:
    static AdResult Ok(T value) { return AdResult(true, std::move(value), {}); }
    // The value is filled with T's default, so T must be default constructible.
    static AdResult Fail(AdError error) { return AdResult(false, {}, std::move(error)); }

    bool IsSuccess() const { return isSuccess; }
    /// T's default after a failure.
    const T& Value() const { return value; }
    // After a success both of its texts are empty.
    const AdError& Error() const { return error; }

private:
    AdResult(bool isSuccess, T value, AdError error)
        : isSuccess(isSuccess), value(std::move(value)), error(std::move(error))
    {
    }

    bool isSuccess;
    T value;
    AdError error;
};

class AdResultMapper
{
public:
    template <class T>
    AdResult<T> FromGameServer(const Result<T>& result) const
    {
        if (result.IsSuccess())
            return AdResult<T>::Ok(result.Value());
        // The server's key becomes the code that callers log, and its debug message becomes the
        // message.
        return AdResult<T>::Fail(AdError(result.Error().Key, result.Error().DebugMessage));
    }
};
