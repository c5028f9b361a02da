#pragma once

#include "engine/events/Event.h"
#include "engine/http/IHttp.h"
#include "engine/json/Json.h"
#include "engine/preferences/IPreferences.h"
#include "server/client/GameServerEndpoint.h"

enum class StorePurchaseState
{
    Purchased = 0,
    Cancelled = 1,
    Refunded = 2,
};
constexpr StorePurchaseState LastOf(StorePurchaseState)
{
    return StorePurchaseState::Refunded;
}

/// A purchase as the store writes it down.
struct StorePurchase
{
    QString ProductId;
    QString DeveloperPayload;
    StorePurchaseState PurchaseState = StorePurchaseState::Purchased;
    QString PurchaseToken;
    QString Signature;    // of the text below
    QString OriginalJson; // the store's own words
    static constexpr auto Fields()
    {
        using P = StorePurchase;
        return FieldList(Field("productId", &P::ProductId), Field("developerPayload", &P::DeveloperPayload),
                         Field("purchaseState", &P::PurchaseState), Field("purchaseToken", &P::PurchaseToken),
                         Field("signature", &P::Signature), Field("originalJson", &P::OriginalJson));
    }
};

/// The billing service of the phone's app store. Every question returns at once; the answer is an event on the main
/// thread, and may never come. A failure says only why, not which product it was about.
class IStoreBilling
{
public:
    virtual ~IStoreBilling() = default;

    virtual void Connect(const QString& publicKey) = 0;
    virtual void Disconnect() = 0;
    virtual void Buy(const QString& productId, const QString& developerPayload) = 0;
    virtual void Consume(const QString& productId) = 0;
    virtual void QueryPurchases() = 0;

    Event<> BillingSupported;
    Event<const QString&> BillingNotSupported;
    Event<const StorePurchase&> PurchaseSucceeded;
    Event<const QString&> PurchaseFailed;
    Event<const StorePurchase&> ConsumeSucceeded;
    Event<const QString&> ConsumeFailed;
    /// Paid, and not used up yet.
    Event<const std::vector<StorePurchase>&> PurchasesListed;
};

/// For machines without an app store: the small one that the local game server keeps. Its accounts are its own, as a
/// phone's store knows its owner and not the game's clubs.
class LocalStoreBilling : public IStoreBilling
{
public:
    LocalStoreBilling(IHttp& http, const GameServerEndpoint& endpoint, IPreferences& preferences)
        : http(http), endpoint(endpoint), preferences(preferences)
    {
    }
    ~LocalStoreBilling() override { life.Cancel(); }

    /// The game server alone checks what this store signs, so it needs no key.
    void Connect(const QString& publicKey) override;
    void Disconnect() override {}
    void Buy(const QString& productId, const QString& developerPayload) override;
    void Consume(const QString& productId) override;
    void QueryPurchases() override;

private:
    template <class T>
    struct Answer
    {
        std::optional<T> value;
        QString failure;
        bool isLost = false; // it may have happened all the same
    };
    template <class T>
    Task<Answer<T>> AskAsync(QByteArray method, QString operation, Json question, double timeoutSeconds);
    Task<Answer<std::vector<StorePurchase>>> ListAsync();
    Task<> ConnectAsync();
    Task<> BuyAsync(QString productId, QString developerPayload);
    Task<> ConsumeAsync(QString productId);
    Task<> QueryAsync();
    QString Account();

    IHttp& http;
    const GameServerEndpoint& endpoint;
    IPreferences& preferences;
    CancellationSource life;
};
