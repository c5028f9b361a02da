/*
 * Declares the messages of the account procedures, the interface that the rest of the program
 * signs in through, and its implementation over RPC. Each message lists its members in Fields(),
 * which ties them to their JSON names. A phone login runs in order: RequestLoginOtp, then
 * VerifyOtp, whose verification token goes into Login, Register or UpgradeGuest. The
 * implementation shares one table of unanswered requests among its calls and cancels its own life
 * on destruction.
 */
#pragma once

#include "server/accounts/DeviceIdentity.h"
#include "server/accounts/PhoneNumber.h"
#include "server/accounts/StoreTarget.h"
#include "server/rpc/GameServerRpcCaller.h"

#include <limits>
#include <map>

// The phone is plain text here, and RegistrationService fills it with the E164 form, such as
// +989121234567. Inside this struct the member's name hides the PhoneNumber type.
struct LoginOtpRequest
{
    QString PhoneNumber;
    static constexpr auto Fields() { return FieldList(Field("phone", &LoginOtpRequest::PhoneNumber)); }
};
struct VerifyOtpRequest
{
    QString PhoneNumber;
    QString OtpCode;
    static constexpr auto Fields()
    {
        return FieldList(Field("phone", &VerifyOtpRequest::PhoneNumber), Field("code", &VerifyOtpRequest::OtpCode));
    }
};
// Proof that the phone belongs to the player, and whether the number already has an account.
// RegistrationService keeps both for the next step.
struct VerifyOtpResponse
{
    QString VerificationToken;
    bool IsExistingUser = false;
    static constexpr auto Fields()
    {
        return FieldList(Field("verificationToken", &VerifyOtpResponse::VerificationToken),
                         Field("isExistingUser", &VerifyOtpResponse::IsExistingUser));
    }
};
// A null token is sent as JSON null. The device id lets the server link this install to the
// account; the reply's DeviceLinked tells whether it did.
struct LoginRequest
{
    QString Phone;
    QString VerificationToken;
    QString DeviceId;
    static constexpr auto Fields()
    {
        return FieldList(Field("phone", &LoginRequest::Phone),
                         Field("verificationToken", &LoginRequest::VerificationToken),
                         Field("deviceId", &LoginRequest::DeviceId));
    }
};
// ReplaceExisting says whether the phone may be taken from the account that holds it now. It
// starts as false, so taking over has to be asked for.
struct UpgradeGuestRequest
{
    QString Phone;
    QString VerificationToken;
    bool ReplaceExisting = false;
    static constexpr auto Fields()
    {
        using R = UpgradeGuestRequest;
        return FieldList(Field("phone", &R::Phone), Field("verificationToken", &R::VerificationToken),
                         Field("replaceExisting", &R::ReplaceExisting));
    }
};
// ClubIdentityValidator treats a logo or kit of 0 as not chosen, which is also what these members
// start with.
struct RegistrationRequest
{
    QString Phone;
    QString VerificationToken;
    QString CoachName;
    QString ClubName;
    int LogoId = 0;
    int KitId = 0;
    static constexpr auto Fields()
    {
        using R = RegistrationRequest;
        return FieldList(Field("phone", &R::Phone), Field("verificationToken", &R::VerificationToken),
                         Field("coachName", &R::CoachName), Field("clubName", &R::ClubName),
                         Field("logoId", &R::LogoId), Field("kitId", &R::KitId));
    }
};
// Shared by all calls that sign in or renew. Token may be empty after an upgrade or a refresh, and
// UserId decides whether the old refresh token survives.
struct AuthSuccessResponse
{
    QString UserId;
    QString Token;
    QString AccountType;
    QString Phone;
    bool DeviceLinked = false;
    static constexpr auto Fields()
    {
        using R = AuthSuccessResponse;
        return FieldList(Field("userId", &R::UserId), Field("token", &R::Token), Field("accountType", &R::AccountType),
                         Field("phone", &R::Phone), Field("deviceLinked", &R::DeviceLinked));
    }
};

/// The server's side of accounts. Whatever answers with a token replaces the stored session.
class IRegistrationApi
{
public:
    virtual ~IRegistrationApi() = default;
    virtual Task<Result<>> GuestLogin(CancellationToken token) = 0;
    virtual Task<Result<OtpInfo>> RequestLoginOtp(LoginOtpRequest request, CancellationToken token) = 0;
    virtual Task<Result<VerifyOtpResponse>> VerifyOtp(VerifyOtpRequest request, CancellationToken token) = 0;
    virtual Task<Result<AuthSuccessResponse>> Register(RegistrationRequest request, CancellationToken token) = 0;
    virtual Task<Result<AuthSuccessResponse>> Login(LoginRequest request, CancellationToken token) = 0;
    virtual Task<Result<AuthSuccessResponse>> UpgradeGuest(UpgradeGuestRequest request, CancellationToken token) = 0;
    virtual Task<Result<AuthSuccessResponse>> RefreshToken(CancellationToken token) = 0;
};

// The services, device, authenticator and store selector handed in must outlive this object,
// because it holds references to the last three and uses them in later calls.
class RegistrationGameServerApi : public IRegistrationApi
{
public:
    RegistrationGameServerApi(const RpcServices& services, DeviceIdProvider& device, DeviceAuthenticator& authenticator,
                              IStoreTargetSelector& storeTarget);
    // Calls still waiting find their token cancelled when they resume, and throw instead of
    // reaching for members that are gone.
    ~RegistrationGameServerApi() override { life.Cancel(); }

    Task<Result<>> GuestLogin(CancellationToken token) override;
    Task<Result<OtpInfo>> RequestLoginOtp(LoginOtpRequest request, CancellationToken token) override;
    Task<Result<VerifyOtpResponse>> VerifyOtp(VerifyOtpRequest request, CancellationToken token) override;
    Task<Result<AuthSuccessResponse>> Register(RegistrationRequest request, CancellationToken token) override;
    Task<Result<AuthSuccessResponse>> Login(LoginRequest request, CancellationToken token) override;
    Task<Result<AuthSuccessResponse>> UpgradeGuest(UpgradeGuestRequest request, CancellationToken token) override;
    Task<Result<AuthSuccessResponse>> RefreshToken(CancellationToken token) override;

private:
    // Run by the caller, not by the public methods.
    Task<std::optional<GameServerError>> EnsureGuestSessionAsync(CancellationToken token);
    /// The reply to a call that signs in, or renews what is there. The new session is stored.
    enum class Reply
    {
        WithToken,      // or it is a failure
        PerhapsWithout, // then the session stays as it was
    };
    // Takes a call that is already made up and adds what follows it: the check for a token and the
    // saving of the session.
    Task<Result<AuthSuccessResponse>> SignInAsync(QString rpcId, Task<Result<AuthSuccessResponse>> call,
                                                  Reply expected);
    void SaveSessionFrom(const AuthSuccessResponse& reply);

    /// A code and its proof are good once. When the answer is lost, the same words go out again under the same id, and
    /// the server repeats what it said instead of refusing the second try.
    template <class T>
    Task<Result<T>> AskOnceAsync(QString rpcId, QByteArray words, QString logText, CancellationToken token,
                                 double keptSeconds = std::numeric_limits<double>::infinity());
    // The last request of one procedure that has had no answer yet.
    struct Unanswered
    {
        // The whole written request; a difference in one byte makes it a new request.
        QByteArray words;
        QByteArray id;
        // On the frame loop's real time, in seconds. Infinity is never less than the present, so
        // such an entry does not run out.
        double until;
    };
    // One entry for each procedure, so other words push out the earlier ones. Sending A, then B,
    // then A again gives the second A a new id.
    std::map<QString, Unanswered> unanswered; // by the procedure's id

    RpcServices services;
    DeviceIdProvider& device;
    DeviceAuthenticator& authenticator;
    IStoreTargetSelector& storeTarget;
    // Its callback points back to this object.
    GameServerRpcCaller caller;
    CancellationSource life;
};
