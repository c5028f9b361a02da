/*
 * Defines the messages exchanged with the game server about payments, and the classes that build
 * the purchase core's ports on them. Each message pairs its members with their JSON names in
 * Fields(). The validator and the gateway verifier send their questions and leave the reading of
 * replies to IapResultMapper, while the consumer reads its reply itself. The mapper is held by
 * reference and must outlive both of its users.
 */
#pragma once

#include "server/rpc/GameServerRpcCaller.h"
#include "services/purchases/PurchasePorts.h"

// What the game server says about money that was paid. Its requests hold receipts, so only their names are logged.

struct StorePurchaseValidationResponse
{
    bool Valid = false;
    // Optional, as is the token, because the mapper falls back to what was sent.
    std::optional<QString> ProductId;
    std::optional<QString> Token;
    // Absent counts as false, so a refusal is final only when the server says so.
    std::optional<bool> Terminal;
    static constexpr auto Fields()
    {
        using R = StorePurchaseValidationResponse;
        // The quoted names are the wire format: a member may be renamed freely, but its quoted
        // name only together with the server.
        return FieldList(Field("valid", &R::Valid), Field("productId", &R::ProductId), Field("token", &R::Token),
                         Field("terminal", &R::Terminal));
    }
};
// Filled by position in ConsumeAsync. Swapping ProductId and Token would still compile, as both
// are strings, and would send each in the other's place.
struct ConsumePurchaseRpcRequest
{
    QString ProductId;
    QString Token;
    bool CallConsumeApi = false;
    static constexpr auto Fields()
    {
        using R = ConsumePurchaseRpcRequest;
        return FieldList(Field("productId", &R::ProductId), Field("token", &R::Token),
                         Field("callConsumeApi", &R::CallConsumeApi));
    }
};
struct ConsumePurchaseRpcResponse
{
    bool Consumed = false;
    std::optional<bool> Granted; // Silence means yes.
    // Serves the log only; the result passes on just the currency and the amount.
    QString ProductId;
    QString GrantedCurrency;
    int GrantedAmount = 0;
    static constexpr auto Fields()
    {
        using R = ConsumePurchaseRpcResponse;
        return FieldList(Field("consumed", &R::Consumed), Field("granted", &R::Granted),
                         Field("productId", &R::ProductId), Field("grantedCurrency", &R::GrantedCurrency),
                         Field("grantedAmount", &R::GrantedAmount));
    }
};
// Filled by position too, and without a token: the question holds only the product and the kind of
// purchase.
struct VerifyGatewayRpcRequest
{
    QString ProductId;
    int PurchaseType = 0;
    static constexpr auto Fields()
    {
        return FieldList(Field("productId", &VerifyGatewayRpcRequest::ProductId),
                         Field("purchaseType", &VerifyGatewayRpcRequest::PurchaseType));
    }
};
struct GatewayVerificationResponse
{
    bool Verified = false;
    std::optional<QString> ProductId;
    static constexpr auto Fields()
    {
        return FieldList(Field("verified", &GatewayVerificationResponse::Verified),
                         Field("productId", &GatewayVerificationResponse::ProductId));
    }
};

// Keeps no state between calls, so one instance can serve both the validator and the verifier.
class IapResultMapper
{
public:
    explicit IapResultMapper(IRestLogger& logger) : logger(logger) {}
    PurchaseValidationResult FromStore(const QString& productId, const QString& token,
                                       const Result<StorePurchaseValidationResponse>& result) const;
    PurchaseValidationResult FromApple(const QString& productId, const QString& token,
                                       const Result<ValidatePurchaseResponse>& result) const;
    PurchaseValidationResult FromGateway(const QString& productId,
                                         const Result<GatewayVerificationResponse>& result) const;

private:
    IRestLogger& logger;
};

class GameServerPurchaseValidator : public IPurchaseValidator
{
public:
    // The consumer has constants of the same names with other values, so the class decides which
    // RPC is meant.
    static inline const QString MyketRpcId = QStringLiteral("iap_validate_myket");
    static inline const QString CafeBazaarRpcId = QStringLiteral("iap_validate_cafebazaar");

    GameServerPurchaseValidator(const RpcServices& services, const IapResultMapper& mapper)
        : client(services.client), store(services.store), caller(services), mapper(mapper)
    {
    }
    Task<PurchaseValidationResult> ValidateAsync(PurchaseReceipt receipt, CancellationToken token) override;
    Task<Result<ValidatePurchaseResponse>> ValidateAppleAsync(SessionPointer session, QString receiptToken,
                                                              CancellationToken token);

private:
    // The client and the store serve the Apple path alone; the other receipts go through the
    // caller.
    IGameServerClient& client;
    ISessionStore& store;
    GameServerRpcCaller caller;
    const IapResultMapper& mapper;
};

// Needs no mapper: its result is of another type, and it logs for itself what was granted.
class GameServerPurchaseConsumer : public IPurchaseConsumer
{
public:
    static inline const QString MyketRpcId = QStringLiteral("iap_consume_myket");
    static inline const QString CafeBazaarRpcId = QStringLiteral("iap_consume_cafebazaar");

    explicit GameServerPurchaseConsumer(const RpcServices& services) : caller(services), logger(services.logger) {}
    Task<PurchaseConsumeResult> ConsumeAsync(const AppStore& store, QString productId, QString token,
                                             bool callConsumeApi, CancellationToken cancellation) override;

private:
    GameServerRpcCaller caller;
    IRestLogger& logger;
};

/// Asks whether a payment on the web page went through.
class GameServerPaymentGatewayVerifier : public IPaymentGatewayVerifier
{
public:
    static inline const QString VerifyRpcId = QStringLiteral("iap_verify_zarinpal");

    GameServerPaymentGatewayVerifier(const RpcServices& services, const IapResultMapper& mapper)
        : caller(services), mapper(mapper)
    {
    }
    Task<PurchaseValidationResult> VerifyPendingAsync(PurchaseRequestData request, CancellationToken token) override;

private:
    GameServerRpcCaller caller;
    const IapResultMapper& mapper;
};
