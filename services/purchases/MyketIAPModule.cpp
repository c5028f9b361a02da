/*
 * Sells through the Myket billing and takes a paid purchase to its end. The store's answer leads
 * to validation; for a consumable, approval queues a consume at the store, and the answer to that
 * leads to ConsumeOnServerAsync, where success is raised. Each connection also lists what is still
 * owned and sends leftovers along a similar path through RecoverAsync. One consume is in flight at
 * a time, watched by a timeout, and sets of tokens keep late answers and repeated findings from
 * being handled twice.
 */
#include "services/purchases/MyketIAPModule.h"

#include "engine/frames/FrameLoop.h"

#include <algorithm>

MyketIAPModule::MyketIAPModule(IPurchaseValidator& validator, IPurchaseConsumer& consumer, IRestLogger& logger,
                               const IIapLocalization& localization, QString publicKey, QString developerPayload,
                               IStoreBilling& billing)
    : InAppPurchaseModule(validator, logger),
      consumer(consumer),
      localization(localization),
      publicKey(std::move(publicKey)),
      developerPayload(std::move(developerPayload)),
      billing(billing)
{
    // The handlers capture this, so they must be gone before the module is; Destroy clears them.
    callbacks += billing.BillingSupported.Subscribe([this] { OnPaymentSupported(); });
    callbacks += billing.BillingNotSupported.Subscribe([this](const QString& error) { OnPaymentNotSupported(error); });
    callbacks += billing.PurchaseSucceeded.Subscribe([this](const StorePurchase& p) { OnPurchaseSucceeded(p); });
    callbacks += billing.PurchaseFailed.Subscribe([this](const QString& error) { OnPurchaseFailed(error); });
    callbacks += billing.ConsumeSucceeded.Subscribe([this](const StorePurchase& p) { OnConsumePurchaseSucceeded(p); });
    callbacks += billing.ConsumeFailed.Subscribe([this](const QString& error) { OnConsumePurchaseFailed(error); });
    callbacks += billing.PurchasesListed.Subscribe(
        [this](const std::vector<StorePurchase>& all) { OnQueryPurchasesSucceeded(all); });
}

void MyketIAPModule::DoInitialize(const Products& paidProducts)
{
    // Stored before connecting, because the answers that follow look products up for their price
    // and kind.
    products = paidProducts;
    billing.Connect(publicKey);
}

void MyketIAPModule::OnPaymentSupported()
{
    // The flag is set before the event, so a listener that buys right away is not turned down by
    // Purchase. Leftovers are asked for on every connection, not just the first.
    SetInitialized(true);
    RaiseInitialized();
    billing.QueryPurchases();
}

void MyketIAPModule::OnPaymentNotSupported(const QString& error)
{
    Logger.Info("[IAP] Myket payment not supported (OnPaymentNotSupported), " + error);
    SetInitialized(false);
    RaiseInitializeFailed({});
}

void MyketIAPModule::Disconnect()
{
    billing.Disconnect();
    SetInitialized(false);
}

void MyketIAPModule::Destroy()
{
    // Cancelling must come before the drain. Completing a consume can wake RecoverAsync, which
    // then stops at its check instead of queueing the next leftover.
    life.Cancel();
    DrainConsumeQueue();
    callbacks.Clear();
}

void MyketIAPModule::Purchase(PurchaseRequestData request)
{
    if (!IsInitialized())
    {
        Logger.Error("[IAP] Myket purchase requested before the store was ready (" + request.ProductId + ")");
        RaisePurchaseFailed({.ProductId = request.ProductId});
        return;
    }
    // Remembered because a failure from the store brings only an error text; OnPurchaseFailed
    // takes the product from here.
    currentPurchase = request;
    billing.Buy(request.ProductId, developerPayload);
}

void MyketIAPModule::OnPurchaseSucceeded(const StorePurchase& purchase)
{
    Logger.Info("[IAP] Myket purchase succeeded (product=" + purchase.ProductId + ")");
    // A failure names no product: it must still find the request that was made after this one.
    if (currentPurchase && currentPurchase->ProductId == purchase.ProductId)
        currentPurchase.reset();
    // The payload must be the one that Buy sent. With any other, the purchase is reported as
    // failed and no receipt goes to the server from here.
    if (purchase.DeveloperPayload != developerPayload)
    {
        Logger.Error("[IAP] Myket payload mismatch for " + purchase.ProductId);
        RaisePurchaseFailed({.ProductId = purchase.ProductId});
        return;
    }
    // Noted before validation starts, so that a recovery that settles the same token first still
    // reports it as a purchase of this run.
    boughtInThisRun.insert(purchase.PurchaseToken);
    Forget(ValidateAndFinishAsync(ReceiptOf(purchase), {}));
}

void MyketIAPModule::OnPurchaseFailed(const QString& error)
{
    if (!currentPurchase)
        return;
    // The request is cleared before the event is raised, so a listener that starts a new purchase
    // from it does not lose that one.
    const QString productId = std::exchange(currentPurchase, std::nullopt)->ProductId;
    Logger.Info("[IAP] Myket purchase failed (OnPurchaseFailed): " + productId + " " + error);
    RaisePurchaseFailed({.ProductId = productId});
}

void MyketIAPModule::HandleValidationSucceeded(const PurchaseValidationResult& result)
{
    // A consumable is used up at the store first, and the server settles it after the answer.
    // Anything else goes straight to the server, with no consume call at either place.
    if (IsConsumable(result.ProductId))
        Forget(ConsumeThroughStoreAsync(result.ProductId, result.Token, false, true));
    else
        Forget(ConsumeOnServerAsync(result.ProductId, result.Token, false, false));
}

// Not a coroutine itself: the strings are copied into the queue entry before it returns. The task
// gives true when the store confirms, and false on a failure, a timeout or a drain.
Task<bool> MyketIAPModule::ConsumeThroughStoreAsync(const QString& productId, const QString& token, bool recovered,
                                                    bool settleOnServer)
{
    const auto consume = std::make_shared<PendingConsume>(PendingConsume{productId, token, recovered, settleOnServer});
    consumeQueue.push_back(consume);
    StartNextConsume();
    return consume->Completion.Task();
}

void MyketIAPModule::StartNextConsume()
{
    // Called after each enqueue and after each completion. Starting only when nothing is in flight
    // is what lets an answer without a token be matched to its consume.
    if (inFlightConsume || consumeQueue.empty())
        return;
    inFlightConsume = consumeQueue.front();
    consumeQueue.pop_front();
    const PendingConsumePointer started = inFlightConsume; // A store that answers at once ends it within the call.
    billing.Consume(started->ProductId);
    // The watcher gets its own pointer. If the store has answered already, it wakes, finds another
    // consume or none in flight, and ends.
    Forget(WatchConsumeAsync(started));
}

MyketIAPModule::PendingConsumePointer MyketIAPModule::CompleteInFlightConsume(bool succeeded)
{
    // The slot is emptied before the waiter is told, so that a waiter that queues another consume
    // at once finds it free. Returns null when nothing was in flight.
    const PendingConsumePointer consume = std::exchange(inFlightConsume, nullptr);
    if (!consume)
        return nullptr;
    consume->Completion.TryComplete(succeeded);
    StartNextConsume();
    return consume;
}

// Gives up on a consume after the timeout so the queue can move on. Say A gets no answer for 30
// seconds while B waits: A's token is marked abandoned, the stray count goes from 0 to 1, B is
// started, and A is settled through the server. If A's failure arrives now, the count drops back
// to 0 and B is left alone.
Task<> MyketIAPModule::WatchConsumeAsync(PendingConsumePointer consume)
{
    const CancellationToken alive = life.Token();
    co_await FrameLoop::Current().Delay(ConsumeCallbackTimeoutSeconds, alive);
    alive.ThrowIfCancelled();
    if (inFlightConsume != consume)
        co_return;
    abandonedConsumes.insert(consume->Token);
    ++strayConsumeCallbacks;
    CompleteInFlightConsume(false);
    if (consume->SettleOnServer)
    {
        Logger.Error("[IAP] Myket consume for " + consume->ProductId + " never called back; using server consume API");
        // The store never confirmed, so the server is told to call the consume API itself.
        Forget(ConsumeOnServerAsync(consume->ProductId, consume->Token, true, consume->Recovered));
    }
    else
        Logger.Warn("[IAP] Myket cleanup: clearing rejected " + consume->ProductId +
                    " never called back; it will be retried next launch");
}

void MyketIAPModule::OnConsumePurchaseSucceeded(const StorePurchase& purchase)
{
    // A success carries its token, so a late one is recognised exactly, whatever is in flight by
    // now. Settling it again is skipped.
    if (abandonedConsumes.erase(purchase.PurchaseToken) > 0)
    {
        // The count may be 0 already, if a failure was charged to this consume before its success
        // came; it must not go below that.
        strayConsumeCallbacks = std::max(strayConsumeCallbacks - 1, 0);
        Logger.Info("[IAP] Myket consume for " + purchase.ProductId +
                    " called back after the timeout; the server path already handled it");
        return;
    }
    bool recovered = false;
    // A success that matches nothing in flight still goes to the server below, as not recovered,
    // since the answer itself names product and token.
    if (inFlightConsume && inFlightConsume->ProductId == purchase.ProductId)
    {
        // This also starts the next consume, so what follows must use the returned entry and not
        // inFlightConsume.
        const PendingConsumePointer consume = CompleteInFlightConsume(true);
        if (!consume->SettleOnServer)
        {
            Logger.Info("[IAP] Myket cleanup: rejected " + purchase.ProductId +
                        " cleared at the store; nothing to settle");
            return;
        }
        recovered = consume->Recovered;
    }
    Forget(ConsumeOnServerAsync(purchase.ProductId, purchase.PurchaseToken, false, recovered));
}

void MyketIAPModule::OnConsumePurchaseFailed(const QString& error)
{
    // A failure names no consume, so after a timeout it is charged to the abandoned one. Should it
    // belong to the current consume after all, that one's own watcher still ends it.
    if (strayConsumeCallbacks > 0)
    {
        --strayConsumeCallbacks;
        Logger.Warn("[IAP] Myket consume failure arrived after the watchdog gave up; ignoring it rather than "
                    "attributing it to the next consume (" +
                    error + ")");
        return;
    }
    const PendingConsumePointer consume = CompleteInFlightConsume(false);
    if (!consume)
    {
        Logger.Error("[IAP] Myket consume failed with no consume in flight: " + error);
        return;
    }
    // An approved purchase is still owed to the player, so the server takes over the consume. A
    // refused one has nothing to deliver and can wait.
    if (consume->SettleOnServer)
    {
        Logger.Error("[IAP] Myket SDK consume failed for " + consume->ProductId + " (" + error +
                     "); using server consume API");
        Forget(ConsumeOnServerAsync(consume->ProductId, consume->Token, true, consume->Recovered));
    }
    else
        Logger.Warn("[IAP] Myket cleanup: could not clear rejected " + consume->ProductId + " (" + error +
                    "); it will be retried next launch");
}

// Ends every waiting consume with false, without starting another. Both containers are emptied
// before their waiters are told.
void MyketIAPModule::DrainConsumeQueue()
{
    abandonedConsumes.clear();
    strayConsumeCallbacks = 0;
    for (const PendingConsumePointer& consume : std::exchange(consumeQueue, {}))
        consume->Completion.TryComplete(false);
    if (const PendingConsumePointer consume = std::exchange(inFlightConsume, nullptr))
        consume->Completion.TryComplete(false);
}

// The strings are taken by value, because the coroutine outlives the queue entry or answer they
// came from. Set callConsumeApi when the store has not confirmed the consume.
Task<> MyketIAPModule::ConsumeOnServerAsync(QString productId, QString token, bool callConsumeApi, bool recovered)
{
    const CancellationToken alive = life.Token();
    PurchaseConsumeResult result;
    try
    {
        result = co_await consumer.ConsumeAsync(AppStore::Myket, productId, token, callConsumeApi, {});
        alive.ThrowIfCancelled();
    }
    catch (...)
    {
        alive.ThrowIfCancelled();
        Logger.Error(std::current_exception(), "[IAP] Myket server consume threw for " + productId +
                                                   "; the server will settle it on the next sweep");
        // The call may have reached the server before it broke off, so the outcome is unknown and
        // not a refusal.
        RaisePurchaseFailed({.ProductId = productId, .Recovered = recovered, .Indeterminate = true});
        co_return;
    }
    if (!result.Delivered())
    {
        RaisePurchaseFailed({.ProductId = productId, .Recovered = recovered, .Indeterminate = result.Indeterminate});
        co_return;
    }
    // Two connections in one run find the same leftover twice. The server delivers once, and revenue counts once.
    if (!delivered.insert(token).second)
        co_return;
    // Null for a product outside the catalog; the success is then raised without a price.
    const Product* product = GetProductById(productId);
    // A new connection may have listed, and settled first, what somebody here still waits for.
    RaisePurchaseSucceeded({.ProductId = productId,
                            .Recovered = recovered && !boughtInThisRun.contains(token),
                            .GrantedCurrency = result.GrantedCurrency,
                            .GrantedAmount = result.GrantedAmount,
                            .Price = product ? std::optional(DecimalAmount{product->Price}) : std::nullopt,
                            .Currency = QStringLiteral("IRR"),
                            .Receipt = token});
}

void MyketIAPModule::OnQueryPurchasesSucceeded(const std::vector<StorePurchase>& purchases)
{
    std::vector<StorePurchase> leftovers;
    // Purchases in another state and known non-consumables are left alone. A product missing from
    // the catalog counts as consumable and is taken along.
    for (const StorePurchase& purchase : purchases)
        if (purchase.PurchaseState == StorePurchaseState::Purchased && IsConsumable(purchase.ProductId))
            leftovers.push_back(purchase);
    Forget(RecoverAsync(std::move(leftovers)));
}

// Works through the leftovers one after another, waiting for each consume before the next
// validation. The list is taken by value, since it must last as long as the coroutine.
Task<> MyketIAPModule::RecoverAsync(std::vector<StorePurchase> leftovers)
{
    const CancellationToken alive = life.Token();
    for (const StorePurchase& purchase : leftovers)
    {
        const QString& id = purchase.ProductId;
        Logger.Info("[IAP] Myket cleanup: validating leftover purchase " + id);
        const PurchaseValidationResult result = co_await ValidateRecoveredAsync(ReceiptOf(purchase), {});
        alive.ThrowIfCancelled();
        // There are three cases: approved is consumed and settled on the server, finally refused
        // is consumed only to clear it, and anything undecided stays owned so that a paid purchase
        // is not lost.
        if (!result.Success && !result.Terminal)
        {
            Logger.Warn("[IAP] Myket cleanup: server would not validate " + id +
                        "; leaving it owned to retry next launch");
            continue;
        }
        if (!result.Success)
            Logger.Warn("[IAP] Myket cleanup: " + id +
                        " was rejected by the store; consuming it so it stops blocking repurchase");
        // The verdict becomes settleOnServer: true leads on to delivery, false stops after the
        // store's answer.
        co_await ConsumeThroughStoreAsync(id, purchase.PurchaseToken, true, result.Success);
        alive.ThrowIfCancelled();
    }
}

// The price comes from the catalog and not from the store; it is 0 for an unknown product.
PurchaseReceipt MyketIAPModule::ReceiptOf(const StorePurchase& purchase) const
{
    const Product* product = GetProductById(purchase.ProductId);
    return {AppStore::Myket,       purchase.ProductId, purchase.PurchaseToken,      purchase.DeveloperPayload,
            purchase.OriginalJson, purchase.Signature, product ? product->Price : 0};
}

// The pointer leads into products and holds only until DoInitialize replaces that list, so don't
// keep it across a wait.
const Product* MyketIAPModule::GetProductById(const QString& productId) const
{
    const auto found = std::ranges::find(products, productId, &Product::Id);
    return found == products.end() ? nullptr : &*found;
}

bool MyketIAPModule::IsConsumable(const QString& productId) const
{
    if (const Product* product = GetProductById(productId))
        return product->Type == ProductKind::Consumable;
    Logger.Warn("[IAP] Myket: " + productId + " is missing from the client catalog; treating it as consumable");
    return true;
}

// Joins the catalog price and the currency label: 22000 gives "22000", a space and the label. An
// unknown product gives an empty string.
QString MyketIAPModule::GetLocalizedPriceString(const QString& productId) const
{
    const Product* product = GetProductById(productId);
    return product ? QString::number(product->Price) + ' ' + localization.GetCurrencyLabel() : QString();
}

float MyketIAPModule::GetLocalizedPrice(const QString& productId) const
{
    const Product* product = GetProductById(productId);
    return product ? float(product->Price) : 0;
}
