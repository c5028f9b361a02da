/*
 * Signs players in with the game server and keeps the stored session in step with its replies.
 * Code requests, verification, login, registration and upgrades go through AskOnceAsync, which
 * sends a repeat of the same words under the same request id. Calls that may bring a token are
 * wrapped in SignInAsync, which saves the new session before the reply is handed on. Guest login
 * uses the device authenticator instead, and the RPC caller can start it through
 * EnsureGuestSessionAsync. Coroutines that use members after a wait take a token of the object's
 * life beforehand and check it afterwards, because the object may be gone by then.
 */
#include "server/accounts/RegistrationApi.h"

#include "engine/frames/FrameLoop.h"
#include "foundation/text/TextUtility.h"
#include "server/client/GameServerTransport.h"
#include "server/errors/IsAnswer.h"

#include <cmath>

namespace {
constexpr double codePauseSeconds = 60; // Then the server sends another code.

QString MaskedPhone(const QString& phone)
{
    return "phone=" + PhoneNumberParser::Mask(phone);
}

/// An absent text is written as null, not as "".
template <class T>
QByteArray Written(const T& request)
{
    Json json(request);
    // The test is for null, not for empty: the QString() that stands for "nothing was verified"
    // goes out as null, while a token of "" would stay "".
    if (request.VerificationToken.isNull())
        json["verificationToken"] = nullptr;
    return WriteJson(json);
}
}

// The caller keeps a callback bound to this object, so the object must stay at its address for as
// long as the caller can run it.
RegistrationGameServerApi::RegistrationGameServerApi(const RpcServices& services, DeviceIdProvider& device,
                                                     DeviceAuthenticator& authenticator,
                                                     IStoreTargetSelector& storeTarget)
    : services(services),
      device(device),
      authenticator(authenticator),
      storeTarget(storeTarget),
      caller(services, [this](CancellationToken token) { return EnsureGuestSessionAsync(token); })
{
}

// Turns the outcome round for the caller: nothing means that the guest session is there, a value
// is the error that prevented it.
Task<std::optional<GameServerError>> RegistrationGameServerApi::EnsureGuestSessionAsync(CancellationToken token)
{
    services.logger.Debug(QStringLiteral("[Auth] No session found — creating guest session automatically."));
    const Result<> result = co_await GuestLogin(token);
    co_return result.IsSuccess() ? std::nullopt : std::optional(result.Error());
}

// Timeouts and server errors come back as a failed Result, while a cancellation leaves as an
// exception, so callers must be ready for both.
Task<Result<>> RegistrationGameServerApi::GuestLogin(CancellationToken token)
{
    // Without a device id there is no account to return to, so the login fails here, before
    // anything is sent.
    const QString deviceId = device.GetOrCreate();
    if (deviceId.isEmpty())
        co_return Result<>::Fail(GameServerError::Client(QStringLiteral("client.not_saved")));
    const QString store = storeTarget.GetStore().Name;
    IRestLogger& logger = services.logger;
    logger.Debug(QStringLiteral("[Auth] GuestLogin → deviceId=%1, store=%2, linkedToAccount=%3")
                     .arg(PhoneNumberParser::Mask(deviceId), store, TrueOrFalse(device.IsLinkedToAccount())));
    const double start = FrameLoop::Current().RealTime();
    // Whole milliseconds from a clock in seconds: a start at 10.0 and an end at 10.25 give 250.
    const auto elapsed = [start] { return std::llround((FrameLoop::Current().RealTime() - start) * 1000); };
    // Taken before the wait and held by the coroutine itself, so it can still be asked once this
    // object has been destroyed.
    const CancellationToken alive = life.Token();
    std::map<QString, QString> vars{{QStringLiteral("store"), store}};
    try
    {
        const SessionPointer session = co_await authenticator.AuthenticateAsync(deviceId, true, std::move(vars), token);
        // Must come before the store and the logger are touched. When this object has ended, the
        // session that just arrived is not saved.
        alive.ThrowIfCancelled();
        services.store.Save(session);
        logger.Debug(QStringLiteral("[Auth] GuestLogin ← ok userId=%1 (%2ms)").arg(session->UserId).arg(elapsed()));
        co_return Result<>::Ok();
    }
    catch (const RequestTimedOut& e)
    {
        alive.ThrowIfCancelled();
        logger.Warn(std::current_exception(), QStringLiteral("[Auth] GuestLogin failed (status=0)"));
        co_return Result<>::Fail(GameServerError(QStringLiteral("client.no_internet"), GameServerError::CODE_NETWORK,
                                                 QString::fromUtf8(e.what())));
    }
    catch (const Cancelled&)
    {
        // Two cancellations end up here. If the object's own life is over, this line throws and
        // nothing is logged; if only the caller gave up, the log line is written and the exception
        // goes on.
        alive.ThrowIfCancelled();
        logger.Warn(std::current_exception(), QStringLiteral("[Auth] GuestLogin canceled after %1ms").arg(elapsed()));
        throw;
    }
    catch (const GameServerException& e)
    {
        alive.ThrowIfCancelled();
        logger.Warn(std::current_exception(), QStringLiteral("[Auth] GuestLogin failed (status=%1)").arg(e.StatusCode));
        // A conflict gets its own error key, even when the reply carries an error of its own.
        if (e.StatusCode == 409)
            co_return Result<>::Fail(GameServerError::Client(QStringLiteral("client.guest_conflict"), e.Message()));
        // The server's own error is preferred; the general one fills in when the exception carries
        // none.
        co_return Result<>::Fail(
            e.Error.value_or(GameServerError::Client(QStringLiteral("client.unexpected_response"), e.Message())));
    }
}

// The same phone asked again within the pause reuses the request id, so a lost answer does not
// cost a second code. After the pause the same words count as a new request.
Task<Result<OtpInfo>> RegistrationGameServerApi::RequestLoginOtp(LoginOtpRequest request, CancellationToken token)
{
    return AskOnceAsync<OtpInfo>(QStringLiteral("auth_request_otp"), WriteJson(Json(request)),
                                 MaskedPhone(request.PhoneNumber), std::move(token), codePauseSeconds);
}

// No time limit is given, so the same phone and code keep their id until an answer comes. The log
// text names the masked phone and leaves out the code.
Task<Result<VerifyOtpResponse>> RegistrationGameServerApi::VerifyOtp(VerifyOtpRequest request, CancellationToken token)
{
    return AskOnceAsync<VerifyOtpResponse>(QStringLiteral("auth_verify_otp"), WriteJson(Json(request)),
                                           MaskedPhone(request.PhoneNumber), std::move(token));
}

// A reply without a token is turned into a failure here, since a registration that signs nobody in
// is of no use to the caller.
Task<Result<AuthSuccessResponse>> RegistrationGameServerApi::Register(RegistrationRequest request,
                                                                      CancellationToken token)
{
    const QString id = QStringLiteral("auth_registration_complete");
    const QString logText =
        MaskedPhone(request.Phone) + ", coachName=" + request.CoachName + ", clubName=" + request.ClubName;
    return SignInAsync(id, AskOnceAsync<AuthSuccessResponse>(id, Written(request), logText, std::move(token)),
                       Reply::WithToken);
}

Task<Result<AuthSuccessResponse>> RegistrationGameServerApi::Login(LoginRequest request, CancellationToken token)
{
    const QString id = QStringLiteral("auth_login");
    const QString logText = MaskedPhone(request.Phone) + ", deviceIdSent=" + TrueOrFalse(!request.DeviceId.isEmpty());
    return SignInAsync(id, AskOnceAsync<AuthSuccessResponse>(id, Written(request), logText, std::move(token)),
                       Reply::WithToken);
}

// The replace flag is part of the written words. Asking first with false and then with true
// therefore makes two requests with two ids, and the second is not taken for a repeat of the
// first.
Task<Result<AuthSuccessResponse>> RegistrationGameServerApi::UpgradeGuest(UpgradeGuestRequest request,
                                                                          CancellationToken token)
{
    const QString id = QStringLiteral("auth_upgrade_guest");
    return SignInAsync(
        id, AskOnceAsync<AuthSuccessResponse>(id, Written(request), MaskedPhone(request.Phone), std::move(token)),
        Reply::PerhapsWithout);
}

// Goes straight to the caller, without a kept request id: there is no code or proof here that
// could be used up.
Task<Result<AuthSuccessResponse>> RegistrationGameServerApi::RefreshToken(CancellationToken token)
{
    const QString id = QStringLiteral("auth_refresh_token");
    return SignInAsync(id, caller.CallAsync<AuthSuccessResponse>(id, {}, QStringLiteral("-"), std::move(token)),
                       Reply::PerhapsWithout);
}

template <class T>
Task<Result<T>> RegistrationGameServerApi::AskOnceAsync(QString rpcId, QByteArray words, QString logText,
                                                        CancellationToken token, double keptSeconds)
{
    const CancellationToken alive = life.Token();
    const double now = FrameLoop::Current().RealTime();
    // The reference is good only until the wait below, since another call may erase or overwrite
    // the entry meanwhile. That is why the id is copied out.
    Unanswered& earlier = unanswered[rpcId];
    // The deadline counts from the first try and a repeat does not extend it. With 60 seconds, a
    // request made at 100 is kept until 160: the same words at 130 reuse the id, at 161 they get a
    // new one.
    if (earlier.words != words || earlier.until < now)
        earlier = {words, NewRequestId(), now + keptSeconds};
    const QByteArray requestId = earlier.id;
    Result<T> reply =
        co_await caller.CallAsync<T>(rpcId, std::move(words), std::move(logText), std::move(token), requestId);
    alive.ThrowIfCancelled();
    // Without an answer the entry stays for the next try, as it does when the call throws. Entries
    // are matched by id and not by procedure, so a newer request that took the place during the
    // wait is left alone.
    if (reply.IsSuccess() || IsAnswer(reply.Error()))
        std::erase_if(unanswered, [&](const auto& entry) { return entry.second.id == requestId; });
    co_return reply;
}

Task<Result<AuthSuccessResponse>>
RegistrationGameServerApi::SignInAsync(QString rpcId, Task<Result<AuthSuccessResponse>> call, Reply expected)
{
    const CancellationToken alive = life.Token();
    const auto unexpected = [&rpcId](const QString& why) {
        return Result<AuthSuccessResponse>::Fail(
            GameServerError::Client(QStringLiteral("client.unexpected_response"), why + " from " + rpcId + "."));
    };
    Result<AuthSuccessResponse> reply = co_await call;
    alive.ThrowIfCancelled();
    if (!reply.IsSuccess())
        co_return reply;
    // With no token there is nothing to save. Depending on the call, that is either a failure or a
    // good reply that leaves the session untouched.
    if (reply.Value().Token.isEmpty())
        co_return expected == Reply::WithToken ? unexpected(QStringLiteral("No token")) : reply;
    try
    {
        SaveSessionFrom(reply.Value());
    }
    catch (const std::exception& e)
    {
        // A token that cannot be made into a session or stored fails the whole call, so success
        // with a token means that the session was saved.
        co_return unexpected(QString::fromUtf8(e.what()));
    }
    co_return reply;
}

// The reply brings no refresh token, so the old one is carried over, but only for the same user.
// If "a" is stored and the reply is for "a", it is kept; for "b" it is dropped, because it belongs
// to another account. With nothing stored it stays null.
void RegistrationGameServerApi::SaveSessionFrom(const AuthSuccessResponse& reply)
{
    const SessionPointer before = services.store.Load();
    QString refreshToken;
    if (before && before->UserId == reply.UserId)
        refreshToken = before->RefreshToken;
    else if (before)
        services.logger.Info("[Auth] Session userId changed (" + before->UserId + " → " + reply.UserId +
                             ") — dropping the previous refresh token.");
    services.store.Save(services.client.SessionFromToken(reply.Token, refreshToken));
}
