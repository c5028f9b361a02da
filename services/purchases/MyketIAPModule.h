#pragma once

#include "engine/tasks/CompletionSource.h"
#include "services/purchases/InAppPurchaseModule.h"
#include "services/purchases/StoreBilling.h"

#include <deque>
#include <set>

/// Buys at the Myket store. What was paid is looked at by the game server, used up at the store, and then delivered by
/// the server; whatever breaks off on the way is taken up again at the next start.
class MyketIAPModule : public InAppPurchaseModule
{
public:
    static constexpr int ConsumeCallbackTimeoutSeconds = 30;

    MyketIAPModule(IPurchaseValidator& validator, IPurchaseConsumer& consumer, IRestLogger& logger,
                   const IIapLocalization& localization, QString publicKey, QString developerPayload,
                   IStoreBilling& billing);

    void Purchase(PurchaseRequestData request) override;
    /// "22000 تومان"
    QString GetLocalizedPriceString(const QString& productId) const override;
    float GetLocalizedPrice(const QString& productId) const override;
    void Disconnect() override;
    void Destroy() override;

protected:
    void DoInitialize(const Products& products) override;
    void HandleValidationSucceeded(const PurchaseValidationResult& result) override;

private:
    /// The store's answers don't say which question they belong to, so it is asked one thing at a time.
    struct PendingConsume
    {
        QString ProductId;
        QString Token;
        bool Recovered = false;
        bool SettleOnServer = true; // false: the server refused the purchase, and it only blocks a new one
        CompletionSource<bool> Completion{};
    };
    using PendingConsumePointer = std::shared_ptr<PendingConsume>;

    void OnPaymentSupported();
    void OnPaymentNotSupported(const QString& error);
    void OnPurchaseSucceeded(const StorePurchase& purchase);
    void OnPurchaseFailed(const QString& error);
    void OnConsumePurchaseSucceeded(const StorePurchase& purchase);
    void OnConsumePurchaseFailed(const QString& error);
    void OnQueryPurchasesSucceeded(const std::vector<StorePurchase>& purchases);

    Task<bool> ConsumeThroughStoreAsync(const QString& productId, const QString& token, bool recovered,
                                        bool settleOnServer);
    void StartNextConsume();
    PendingConsumePointer CompleteInFlightConsume(bool succeeded);
    Task<> WatchConsumeAsync(PendingConsumePointer consume);
    void DrainConsumeQueue();
    Task<> ConsumeOnServerAsync(QString productId, QString token, bool callConsumeApi, bool recovered);
    Task<> RecoverAsync(std::vector<StorePurchase> leftovers);

    PurchaseReceipt ReceiptOf(const StorePurchase& purchase) const;
    const Product* GetProductById(const QString& productId) const;
    bool IsConsumable(const QString& productId) const;

    IPurchaseConsumer& consumer;
    const IIapLocalization& localization;
    const QString publicKey;
    const QString developerPayload;
    IStoreBilling& billing;
    Subscriptions callbacks;

    std::deque<PendingConsumePointer> consumeQueue;
    std::set<QString> abandonedConsumes; // tokens whose answer came too late or never
    Products products;
    std::optional<PurchaseRequestData> currentPurchase;
    PendingConsumePointer inFlightConsume;
    int strayConsumeCallbacks = 0; // answers that may still come for them
    std::set<QString> delivered;   // tokens that were told of already
    std::set<QString> boughtInThisRun;
};
