/*
 * Puts the purchase core's questions to the game server: is a receipt good, is a purchase settled,
 * did a web payment go through. Store receipts and web payments travel through the RPC caller and
 * Apple receipts through the client, and IapResultMapper turns these replies into a
 * PurchaseValidationResult. Consuming builds its own result. For store receipts and consumption, a
 * failure without an answer is marked indeterminate, which keeps it apart from a refusal.
 */
#include "services/purchases/PurchaseServerApi.h"

#include "foundation/text/TextUtility.h"

PurchaseValidationResult IapResultMapper::FromStore(const QString& productId, const QString& token,
                                                    const Result<StorePurchaseValidationResponse>& result) const
{
    if (!result.IsSuccess())
    {
        // An error that is no answer says nothing about the receipt, so it must not pass for a
        // refusal.
        const bool indeterminate = !IsAnswer(result.Error());
        logger.Warn(QStringLiteral("[IAP] store validation failed key=%1 indeterminate=%2")
                        .arg(result.Error().Key, TrueOrFalse(indeterminate)));
        return {.ProductId = productId, .Token = token, .Indeterminate = indeterminate};
    }
    const StorePurchaseValidationResponse& reply = result.Value();
    // The ids that the reply leaves out are taken from the request, and a missing terminal counts
    // as false: a reply of only valid=false is a refusal, but not one for good.
    return {.Success = reply.Valid,
            .ProductId = reply.ProductId.value_or(productId),
            .Token = reply.Token.value_or(token),
            .Terminal = reply.Terminal.value_or(false)};
}

PurchaseValidationResult IapResultMapper::FromApple(const QString& productId, const QString& token,
                                                    const Result<ValidatePurchaseResponse>& result) const
{
    if (!result.IsSuccess())
        logger.Warn("[IAP] apple validation failed key=" + result.Error().Key);
    // A successful call is the whole verdict here; the id and token are those of the request.
    return {.Success = result.IsSuccess(), .ProductId = productId, .Token = token};
}

PurchaseValidationResult IapResultMapper::FromGateway(const QString& productId,
                                                      const Result<GatewayVerificationResponse>& result) const
{
    if (!result.IsSuccess())
    {
        logger.Warn("[IAP] gateway verification failed key=" + result.Error().Key);
        return {.ProductId = productId};
    }
    return {.Success = result.Value().Verified, .ProductId = result.Value().ProductId.value_or(productId)};
}

Task<PurchaseValidationResult> GameServerPurchaseValidator::ValidateAsync(PurchaseReceipt receipt,
                                                                          CancellationToken token)
{
    // Stores are told apart by address, so a receipt must refer to the shared AppStore object; a
    // copy would match none and end at the CafeBazaar RPC.
    if (&receipt.Store == &AppStore::Apple)
    {
        const Result<ValidatePurchaseResponse> result = co_await ValidateAppleAsync(store.Load(), receipt.Token, token);
        co_return mapper.FromApple(receipt.ProductId, receipt.Token, result);
    }
    // Every member is always there: what the store did not give is null.
    const Json request{{"productId", receipt.ProductId},
                       {"token", receipt.Token},
                       {"purchaseData", receipt.PurchaseData},
                       {"signature", receipt.Signature},
                       {"paidCost", receipt.PaidCost}};
    const Result<StorePurchaseValidationResponse> result = co_await caller.CallAsync<StorePurchaseValidationResponse>(
        &receipt.Store == &AppStore::Myket ? MyketRpcId : CafeBazaarRpcId, request, token);
    co_return mapper.FromStore(receipt.ProductId, receipt.Token, result);
}

// Turns an exception from the client into a failed Result, so that FromApple reads success and
// failure in the same form as the other mappings do.
Task<Result<ValidatePurchaseResponse>>
GameServerPurchaseValidator::ValidateAppleAsync(SessionPointer session, QString receiptToken, CancellationToken token)
{
    using Reply = Result<ValidatePurchaseResponse>;
    try
    {
        const ValidatePurchaseResponse reply = co_await client.ValidatePurchaseAppleAsync(session, receiptToken, token);
        co_return Reply::Ok(reply);
    }
    catch (const std::exception&)
    {
        co_return Reply::Fail(GameServerError::Client(QStringLiteral("client.unexpected_response")));
    }
}

Task<PurchaseConsumeResult> GameServerPurchaseConsumer::ConsumeAsync(const AppStore& store, QString productId,
                                                                     QString token, bool callConsumeApi,
                                                                     CancellationToken cancellation)
{
    const QString rpcId = &store == &AppStore::Myket ? MyketRpcId : CafeBazaarRpcId;
    logger.Info(QStringLiteral("[IAP] consume rpc request rpc=%1 product=%2 callConsumeApi=%3")
                    .arg(rpcId, productId, TrueOrFalse(callConsumeApi)));
    const ConsumePurchaseRpcRequest request{productId, token, callConsumeApi};
    const Result<ConsumePurchaseRpcResponse> result =
        co_await caller.CallAsync<ConsumePurchaseRpcResponse>(rpcId, request, cancellation);
    if (!result.IsSuccess())
    {
        // The server may have settled the purchase before its reply was lost, so the caller cannot
        // take this for a no.
        const bool indeterminate = !IsAnswer(result.Error());
        logger.Warn(QStringLiteral("[IAP] consume rpc failed key=%1 indeterminate=%2")
                        .arg(result.Error().Key, TrueOrFalse(indeterminate)));
        co_return {.Indeterminate = indeterminate};
    }
    const ConsumePurchaseRpcResponse& reply = result.Value();
    const bool granted = reply.Granted.value_or(true);
    // All five texts go into one arg call, which fills the places in a single pass, so a "%2"
    // inside a product id would not be taken for a place.
    logger.Info(QStringLiteral("[IAP] consume rpc response product=%1 consumed=%2 granted=%3 amount=%4 %5")
                    .arg(reply.ProductId, TrueOrFalse(reply.Consumed), TrueOrFalse(granted),
                         QString::number(reply.GrantedAmount), reply.GrantedCurrency));
    if (reply.Consumed && !granted)
        logger.Error("[IAP] server settled " + reply.ProductId +
                     " but granted nothing; the player paid and received no entitlement");
    // Granted alone proves nothing: a reply with consumed=false and no granted gives Granted true.
    // Delivered() asks for both.
    co_return {.Consumed = reply.Consumed,
               .Granted = granted,
               .GrantedCurrency = reply.GrantedCurrency,
               .GrantedAmount = reply.GrantedAmount};
}

Task<PurchaseValidationResult> GameServerPaymentGatewayVerifier::VerifyPendingAsync(PurchaseRequestData request,
                                                                                    CancellationToken token)
{
    // The enum goes out as its number, so renumbering it changes what the server is asked.
    const VerifyGatewayRpcRequest question{request.ProductId, int(request.purchaseType)};
    const Result<GatewayVerificationResponse> result =
        co_await caller.CallAsync<GatewayVerificationResponse>(VerifyRpcId, question, token);
    co_return mapper.FromGateway(request.ProductId, result);
}
