/*
 * Plays the outside parties of a purchase: the server, the adverts, the app store and the
 * interface that listens. The server notes its calls by name and answers from its public fields,
 * so a test sets up a case by writing those fields beforehand. Adverts raise their events
 * themselves, while the store's events wait for the test to raise them. The witness writes down
 * what it is told, and FreshMarket ties wallet, shop and packs to the facts that a payment makes
 * stale.
 */
#pragma once

#include "flows/paying/ShopProductPurchaser.h"
#include "services/packs/PacksService.h"
#include "tests/support/FakeAnalytics.h"
#include "tests/support/Payments.h"

/// A server with one product and whatever else a test puts on sale. It answers at once unless it is told to wait or to
/// refuse.
struct FakeShopServer : IShopApi, IPacksApi, IWalletApi
{
    ShopProduct product;
    std::vector<ShopSection> sections;
    PackInventory ownedPacks;
    OpenPackResponse drawn;
    PackDetailResponse packDetail;
    // One entry for each request, in order. Buying and claiming add the product's code, as in "buy
    // gems"; the others leave a single word.
    QStringList calls;
    WalletResponse balances{100, 0, 850, EnergyState{1, 6}};
    // Turns down whatever goes through Answer until it is reset. The list and the wallet do not go
    // through it, so they still come.
    std::optional<GameServerError> refusal;
    bool isShopClosed = false; // The list does not come.
    // While it is set, replies that go through Answer wait for its completion. The list and the
    // wallet do not wait.
    std::optional<CompletionSource<>> busy;
    std::function<void()> onClaim;
    std::function<void(const ConvertRequest&)> onConvert;

    // The reply is taken by value when the call is made, so a test that changes ownedPacks or
    // balances during the wait does not change an answer already under way.
    template <class Reply>
    Task<Result<Reply>> Answer(QString call, Reply reply)
    {
        calls << call;
        // Copied before the wait, so setting or lifting the refusal while the call is busy does
        // not change how it ends.
        const std::optional<GameServerError> no = refusal;
        if (busy)
            co_await busy->Task();
        co_return no ? Result<Reply>::Fail(*no) : Result<Reply>::Ok(std::move(reply));
    }
    Task<Result<ShopListResponse>> ListAsync(std::vector<QString>, CancellationToken) override
    {
        calls << "list";
        if (isShopClosed)
            return Done(Result<ShopListResponse>::Fail(GameServerError("common.internal", "INTERNAL")));
        ShopListResponse list;
        // The single product leads, in a section of its own, and the test's sections follow in
        // their order: two of them make a list of three.
        list.Sections.push_back(ShopSection{"some", {product}});
        for (const ShopSection& section : sections)
            list.Sections.push_back(section);
        return Done(Result<ShopListResponse>::Ok(list));
    }
    Task<Result<BuyResponse>> BuyAsync(QString code, CancellationToken) override
    {
        return Answer<BuyResponse>("buy " + code, {});
    }
    Task<Result<ClaimFreeResponse>> ClaimFreeAsync(QString code, CancellationToken) override
    {
        // Runs before the call is noted and even when a refusal is set, unlike onConvert.
        if (onClaim)
            onClaim();
        return Answer<ClaimFreeResponse>("claim " + code, {});
    }
    Task<Result<PackInventory>> Inventory(CancellationToken) override { return Answer("packs", ownedPacks); }
    Task<Result<OpenPackResponse>> OpenPack(QString, CancellationToken) override { return Answer("open", drawn); }
    Task<Result<PackDetailResponse>> GetPack(QString, CancellationToken) override { return Answer("get", packDetail); }
    Task<Result<WalletResponse>> GetWallet(CancellationToken) override
    {
        // Answers at once whatever busy and refusal say, so balances can be read while a purchase
        // is still waiting.
        calls << "wallet";
        return Done(Result<WalletResponse>::Ok(balances));
    }
    Task<Result<WalletResponse>> Convert(ConvertRequest request, CancellationToken) override
    {
        // Must come before Answer, which copies the balances: if the callback takes 5 of 100
        // coins, the reply already says 95. A refused conversion skips the callback, so it leaves
        // the balances as they were.
        if (onConvert && !refusal)
            onConvert(request);
        return Answer("convert", balances);
    }
};

/// Adverts that are always there and end as the test wants.
struct FakeAdverts : IVideoAdSystem, IVideoAdRewardService
{
    bool isWatchedToTheEnd = true;
    int shown = 0;
    MemoryPreferences preferences;
    // Built from the preferences, so it has to stay below them.
    SessionStore sessions{preferences};
    bool IsInitialized() const override { return true; }
    void Initialize(const std::vector<VideoAdUnitData>&, AdPlatformSetting, AdPlatformInitializationType) override {}
    bool IsReadyToShow(const AdUnitType&) const override { return true; }
    // Ends the advert within the call and with one event alone: the reward without Closed if it
    // was watched, Closed without the reward if not.
    void Show(const AdUnitType& unit) override
    {
        // Counted before the event, so that its handlers already see this advert in the number.
        ++shown;
        if (isWatchedToTheEnd)
            PlayerEarnedReward.Raise(VideoAdPlatform::Adivery, unit);
        else
            Closed.Raise(VideoAdPlatform::Adivery, unit);
    }
    void Cancel() override {}
    void ApplyPreloadPolicy() override {}
    Task<AdResult<ClaimRewardResponse>> ClaimReward(int, QString, CancellationToken) override
    {
        return Done(AdResult<ClaimRewardResponse>::Ok({true}));
    }
};

// A store that takes orders and never ends them by itself: Purchase only notes the product, and
// the test raises succeeded or failed when it wants an outcome. It is initialized from the start,
// prices are empty or 0, and GetAppStore gives null.
struct FakeAppStore : IInAppPurchaseSystem
{
    Event<const PurchaseSucceededEventArgs&> succeeded;
    Event<const PurchaseFailedEventArgs&> failed;
    Event<> initialized;
    Event<const InitializeFailedEventArgs&> initializeFailed;
    Event<const ReceiptValidatingEventArgs&> validating;
    QStringList bought;
    bool IsInitialized() const override { return true; }
    Event<const PurchaseSucceededEventArgs&>& PurchaseSucceeded() override { return succeeded; }
    Event<const PurchaseFailedEventArgs&>& PurchaseFailed() override { return failed; }
    Event<>& Initialized() override { return initialized; }
    Event<const InitializeFailedEventArgs&>& InitializeFailed() override { return initializeFailed; }
    Event<const ReceiptValidatingEventArgs&>& ReceiptValidating() override { return validating; }
    void Initialize() override {}
    void Purchase(PurchaseRequestData request) override { bought << request.ProductId; }
    QString GetLocalizedPriceString(const QString&) const override { return {}; }
    float GetLocalizedPrice(const QString&) const override { return 0; }
    void Disconnect() override {}
    const AppStore* GetAppStore() const override { return nullptr; }
};

/// Everything around a purchase that only listens, as lines.
struct PurchaseWitness : ICurrencyGainEffect,
                         ICurrencyResourceEventReporter,
                         IInsufficientCurrencyPrompt,
                         IToastService,
                         ILoadingService
{
    QStringList lines;
    QStringList toasts;
    BalanceHold BeginHold(const QString& key) override
    {
        lines << "hold " + key;
        // The pointer frees nothing. Its deleter writes the "release" line when the last copy
        // goes, so the place of that line among the others shows when the hold ended. The deleter
        // writes into this witness, which must therefore outlive its holds.
        return BalanceHold(std::shared_ptr<void>(this, [this, key](void*) { lines << "release " + key; }));
    }
    void Play(const QString&, qint64, QQuickItem*) override {}
    void ReportSource(CurrencyKey, qint64 amount, const QString& type, const QString& id) override
    {
        // Gives lines such as "source 50 shop gems"; the currency is left out. Type and id go in
        // with a single call, so a type that itself contains "%3" stays as it is.
        lines << QStringLiteral("source %1 %2 %3").arg(amount).arg(type, id);
    }
    void ReportSink(CurrencyKey, qint64 amount, const QString& type, const QString& id) override
    {
        lines << QStringLiteral("sink %1 %2 %3").arg(amount).arg(type, id);
    }
    // Gives false at once and drops the callback, so the shortage stays unresolved.
    Task<bool> ResolveAsync(CurrencyKey, qint64, std::function<void()>) override { return Done(false); }
    Task<> ShowAsync(CurrencyKey, std::function<void()>) override
    {
        lines << "prompt";
        return Done();
    }
    void Show(const QString& message, ToastType, std::optional<double>) override { toasts << message; }
    Task<LoadingHandle> ShowAsync() override { co_return LoadingHandle(); }
};

/// The services of a market, brought up to date after each payment.
struct FreshMarket : Payments
{
    // Ties each fact to the service call that renews it. The services come by reference and belong
    // to the caller.
    FreshMarket(WalletService& wallet, ShopService& shop, PacksService& packs)
    {
        facts.Keep(Fact::Wallet, wallet, &WalletService::RefreshWithRetryAsync);
        facts.Keep(Fact::Shop, shop, &ShopService::RefreshAsync);
        facts.Keep(Fact::Packs, packs, &PacksService::RefreshInventoryAsync);
    }
};
