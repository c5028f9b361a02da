/*
 * Answers the shop's calls with fixed goods and balances after a short delay. Nothing is
 * remembered between calls: a purchase or claim succeeds for whatever code is given, and the next
 * list looks the same apart from its times, which are counted from the current clock.
 */
#include "services/shop/ShopApiDummy.h"

#include "engine/frames/FrameLoop.h"

namespace {
constexpr qint64 hourMs = 3600 * 1000;
constexpr qint64 dayMs = 24 * hourMs;

// The same balances after each purchase or claim, whatever the price was.
WalletResponse Balances()
{
    WalletResponse wallet;
    wallet.Coin = 900;
    wallet.Money = 50;
    wallet.Token = 3;
    wallet.Energy = EnergyState{10, 30, {}};
    return wallet;
}
}

Task<Result<ShopListResponse>> ShopApiDummy::ListAsync(std::vector<QString> sections, CancellationToken token)
{
    using enum ShopPurchaseType;
    co_await FrameLoop::Current().Delay(DelaySeconds, token);
    const qint64 now = FrameLoop::Current().WallTimeMs();
    // For adverts, `price` is how many to watch and `claimed` how many were watched: 4 and 1 leave
    // three to go.
    const auto advert = [&](const char* code, const char* currency, int amount, int place, int price, int claimed) {
        ShopProduct product;
        product.Code = code;
        product.RewardCurrency = currency;
        product.RewardAmount = amount;
        product.PurchaseType = Ad;
        product.SortOrder = place;
        product.Price = price;
        product.Claimed = claimed;
        product.NextResetAt = now + dayMs;
        return product;
    };
    // The purchase type keeps its default, `Coin`.
    const auto forCoins = [](const char* code, const char* currency, int amount, int place, int price) {
        ShopProduct product;
        product.Code = code;
        product.RewardCurrency = currency;
        product.RewardAmount = amount;
        product.SortOrder = place;
        product.Price = price;
        return product;
    };

    ShopSection daily{"free_daily",
                      {advert("shop-slot-1", "coin", 5, 1, 4, 1), advert("shop-slot-2", "money", 75, 2, 1, 1),
                       advert("shop-slot-3", "token", 10, 3, 1, 0)}};
    // Only the last daily offer runs out, two hours from now, well before its reset after a day.
    daily.Products.back().OfferExpiresAt = now + 2 * hourMs;
    // The sort order differs from the order written here: "coin_large" has 0 and comes first once
    // `ShopService` sorts. "coin_free_gift" costs 0, so `IsFree` holds for it.
    ShopSection coins{"coin",
                      {forCoins("coin_small", "coin", 1000, 1, 50000), forCoins("coin_large", "coin", 5000, 0, 200000),
                       forCoins("coin_free_gift", "coin", 100, 2, 0)}};
    for (ShopProduct& product : coins.Products)
        product.Sku = product.Code;
    // Index 1 is "coin_large" by its place in the list above. It gives 5000 + 1000 = 6000 coins,
    // and 200000 against a list price of 260000 counts as a discount.
    coins.Products[1].BonusAmount = 1000;
    coins.Products[1].ListPrice = 260000;
    ShopSection tokens{"convert_token", {forCoins("token_1", "upgrade_token", 1, 0, 10000)}};
    tokens.Products.front().ListPrice = 14000;
    const ShopSection money{"convert_money", {forCoins("cash_1", "cash", 100, 0, 30000)}};

    ShopListResponse reply;
    // Taken by value because the elements of a braced list are const, while the products still
    // need their section's name. That name is written before the section is moved into the reply.
    for (ShopSection section : {daily, coins, tokens, money})
    {
        for (ShopProduct& product : section.Products)
            product.Section = section.Section;
        if (sections.empty() || std::ranges::find(sections, section.Section) != sections.end())
            reply.Sections.emplace_back(std::move(section));
    }
    co_return Result<ShopListResponse>::Ok(std::move(reply));
}

Task<Result<BuyResponse>> ShopApiDummy::BuyAsync(QString, CancellationToken token)
{
    co_await FrameLoop::Current().Delay(DelaySeconds, token);
    co_return Result<BuyResponse>::Ok({Balances()});
}

Task<Result<ClaimFreeResponse>> ShopApiDummy::ClaimFreeAsync(QString, CancellationToken token)
{
    co_await FrameLoop::Current().Delay(DelaySeconds, token);
    // The values follow the order of the response's fields: balances, then the next reset, one day
    // on.
    co_return Result<ClaimFreeResponse>::Ok({Balances(), FrameLoop::Current().WallTimeMs() + dayMs});
}
