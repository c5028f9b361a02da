/*
 * Stands in for the store app, the game server and the product catalogue in the purchase tests.
 * The fakes note each request as it comes and answer nothing by themselves: the test raises a
 * store event or completes the kept CompletionSource. That lets a test choose the order of late,
 * lost and repeated answers. PurchaseDiary listens at the other end and turns outcome events into
 * text lines, so that a whole run can be compared at once.
 */
#pragma once

#include "engine/frames/FrameLoop.h"
#include "engine/tasks/CompletionSource.h"
#include "services/purchases/InAppPurchaseSystem.h"
#include "services/purchases/PurchaseConfig.h"
#include "tests/support/FakeLogger.h"

#include <deque>

/// Answers when the test says so. Keeps what was asked, as "buy Bundle_1".
class FakeBilling : public IStoreBilling
{
public:
    QStringList asked;

    // Keeps only the length of the key, so expectations read "connect 216" and need not hold the
    // key itself.
    void Connect(const QString& key) override { asked << QStringLiteral("connect %1").arg(key.size()); }
    void Disconnect() override { asked << "disconnect"; }
    void Buy(const QString& productId, const QString& payload) override { asked << "buy " + productId + ' ' + payload; }
    void Consume(const QString& productId) override { asked << "consume " + productId; }
    void QueryPurchases() override { asked << "list"; }
};

/// The game server's word on receipts and deliveries, given when the test says so.
class FakeSettlement : public IPurchaseValidator, public IPurchaseConsumer
{
public:
    struct Settlement
    {
        QString token;
        bool callConsumeApi;
        // Shared between the list and the call that made it, so a copied entry still answers the
        // same task.
        std::shared_ptr<CompletionSource<PurchaseConsumeResult>> reply;
    };
    struct Validation
    {
        PurchaseReceipt receipt;
        std::shared_ptr<CompletionSource<PurchaseValidationResult>> reply;
        // Copies product and token from the receipt over whatever the test gave, so a test states
        // only the verdict flags, as in Answer({.Success = true}).
        void Answer(PurchaseValidationResult result)
        {
            result.ProductId = receipt.ProductId;
            result.Token = receipt.Token;
            reply->TryComplete(result);
        }
    };
    // A new request may move the entries, so a reference into either list holds only until the
    // next one arrives.
    std::vector<Validation> validations;
    std::vector<Settlement> settlements;

    Task<PurchaseValidationResult> ValidateAsync(PurchaseReceipt receipt, CancellationToken) override
    {
        const auto reply = std::make_shared<CompletionSource<PurchaseValidationResult>>();
        validations.push_back({std::move(receipt), reply});
        return reply->Task();
    }
    Task<PurchaseConsumeResult> ConsumeAsync(const AppStore&, QString, QString token, bool callConsumeApi,
                                             CancellationToken) override
    {
        const auto reply = std::make_shared<CompletionSource<PurchaseConsumeResult>>();
        settlements.push_back({std::move(token), callConsumeApi, reply});
        return reply->Task();
    }
};

class FakeCatalog : public IProductCatalogProvider
{
public:
    // A deque, because adding at its end leaves the earlier sources where they are while their
    // tasks are still being awaited.
    std::deque<CompletionSource<Products>> fetches;
    Task<Products> GetPaidProductsAsync(CancellationToken) override { return fetches.emplace_back().Task(); }
};

/// Everything that a purchase system told, as "succeeded Bundle_1 110 coin".
class PurchaseDiary
{
public:
    QStringList lines;

    // Both handlers capture this, so the diary has to stay at its address while it is subscribed.
    PurchaseDiary(Event<const PurchaseSucceededEventArgs&>& succeeded, Event<const PurchaseFailedEventArgs&>& failed)
    {
        links += succeeded.Subscribe([this](const PurchaseSucceededEventArgs& args) {
            // A missing price or currency is written as "-". The last mark follows the receipt
            // directly and brings its own space: "... t-1" or "... good recovered".
            lines << QStringLiteral("succeeded %1 %2 %3 %4 %5 %6%7")
                         .arg(args.ProductId, QString::number(args.GrantedAmount), args.GrantedCurrency,
                              args.Price ? args.Price->ToString() : "-", args.Currency.value_or("-"), args.Receipt,
                              args.Recovered ? " recovered" : "");
        });
        links += failed.Subscribe([this](const PurchaseFailedEventArgs& args) {
            // Marks are added in a fixed order, cancelled, recovered, indeterminate, and expected
            // lines must follow it.
            lines << "failed " + args.ProductId + (args.UserCancelled ? " cancelled" : "") +
                         (args.Recovered ? " recovered" : "") + (args.Indeterminate ? " indeterminate" : "");
        });
    }

private:
    Subscriptions links;
};
