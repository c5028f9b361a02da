#include "localserver/shop/Shop.h"

#include "localserver/adverts/Adverts.h"
#include "localserver/experiments/EnergyExperiment.h"
#include "localserver/shop/Packs.h"
#include "localserver/shop/Rewards.h"
#include "localserver/wallet/Wallet.h"
#include "localserver/world/Club.h"

#include <QLocale>

namespace {
constexpr qint64 dayMs = 24 * 3600 * 1000;
constexpr qint64 offerMs = 3 * dayMs;
constexpr qint64 tokenCap = 900; // the game's own

enum class Payment
{
    Coin,
    Iap,
    Ad,
    Free,
};
constexpr const char* paymentNames[] = {"Coin", "Iap", "Ad", "Free"};

/// What one currency is called in the wallet, in rewards and by players, and how its pictures begin.
struct Currency
{
    const char* key;
    const char* reward;
    const char* word;
};
constexpr Currency currencies[] = {{"coin", "coin", "سکه"},
                                   {"money", "money", "پول"},
                                   {"token", "token", "ژتون"},
                                   {"energy", "energy", "انرژی"},
                                   {"stamina", "stamina_point", "کیت استقامت"},
                                   {"health", "health_point", "کیت سلامت"}};
const Currency& CurrencyOf(const QString& key)
{
    return *std::ranges::find_if(currencies, [&](const Currency& c) { return key == QLatin1String(c.key); });
}

struct BundledItem
{
    QString currency; // empty: a pack
    QString pack;
    int amount = 1;
};

/// One thing on sale. Either a currency, a pack of the product's own code, or several items.
struct Product
{
    QString code;
    const char* section = "";
    Payment payment = Payment::Coin;
    qint64 price = 0; // coins, tomans or adverts
    const char* currency = "";
    qint64 amount = 0;
    qint64 bonus = 0;
    int picture = 0; // the size of its heap, 1 to 6
    int most = 0;    // how often it is sold in a window; 0: always
    qint64 listPrice = 0;
    const char* title = "";
    const char* badge = "";
    const char* badgeColor = "";
    std::optional<AdvertUnit> advert{};
    std::optional<int> turn{}; // offers take turns: each second one is for this product
    bool isOffer = false;
    std::vector<BundledItem> items{};

    bool IsPack() const { return !*currency && items.empty(); }
    /// How many purchases or adverts a window takes.
    qint64 Limit() const { return most * (payment == Payment::Ad ? price : 1); }
    QString Sku() const { return payment == Payment::Iap ? "Bundle_" + code.section('_', -1) : QString(); }
};

const std::vector<Product>& Products()
{
    using enum Payment;
    // clang-format off
    static const std::vector<Product> products{
        {.code = "shop-slot-1", .section = "free_daily", .payment = Ad, .price = 3, .currency = "coin", .amount = 15,
         .picture = 1, .most = 1, .advert = AdvertUnit::ShopSlot1},
        {.code = "shop-slot-2", .section = "free_daily", .payment = Ad, .price = 1, .currency = "money", .amount = 100,
         .picture = 1, .most = 1, .advert = AdvertUnit::ShopSlot2},
        {.code = "shop-slot-3", .section = "free_daily", .payment = Ad, .price = 1, .currency = "token", .amount = 25,
         .picture = 1, .most = 1, .advert = AdvertUnit::ShopSlot3},
        {.code = "daily_gift", .section = "free_daily", .payment = Free, .currency = "money", .amount = 50,
         .picture = 2, .most = 1},

        {.code = "PKG_SPC_1", .section = "pack_special_offer", .price = 250, .most = 1, .listPrice = 400,
         .badge = "ویژه", .badgeColor = "Red", .isOffer = true},
        {.code = "bundle_start", .section = "bundle", .price = 160, .most = 1, .listPrice = 228,
         .title = "چمدان سرمربی", .badge = "به‌صرفه", .badgeColor = "Green", .turn = 0, .isOffer = true,
         .items = {{.pack = "PKG_PERM_1", .amount = 2}, {.currency = "money", .amount = 2000},
                   {.currency = "health", .amount = 7}}},
        {.code = "bundle_form", .section = "bundle", .price = 110, .most = 1, .listPrice = 160,
         .title = "چمدان فصل جدید", .badge = "به‌صرفه", .badgeColor = "Green", .turn = 1, .isOffer = true,
         .items = {{.pack = "PKG_PERM_2"}, {.currency = "token", .amount = 100}}},

        {.code = "PKG_AD_1", .section = "pack_free", .payment = Ad, .price = 1, .most = 1, .advert = AdvertUnit::PackAd1},
        {.code = "PKG_AD_2", .section = "pack_free", .payment = Ad, .price = 1, .most = 1, .advert = AdvertUnit::PackAd2},
        {.code = "PKG_AD_3", .section = "pack_free", .payment = Ad, .price = 1, .most = 1, .advert = AdvertUnit::PackAd3},
        {.code = "PKG_PERM_1", .section = "pack_permanent", .price = 60},
        {.code = "PKG_PERM_2", .section = "pack_permanent", .price = 140},
        {.code = "PKG_PERM_3", .section = "pack_permanent", .price = 300},

        {.code = "coin_1", .section = "coin", .payment = Iap, .price = 22000, .currency = "coin", .amount = 300,
         .picture = 1},
        {.code = "coin_2", .section = "coin", .payment = Iap, .price = 55000, .currency = "coin", .amount = 750,
         .bonus = 75, .picture = 2},
        {.code = "coin_3", .section = "coin", .payment = Iap, .price = 109000, .currency = "coin", .amount = 1500,
         .bonus = 300, .picture = 3, .badge = "پرفروش", .badgeColor = "Red"},
        {.code = "coin_4", .section = "coin", .payment = Iap, .price = 327000, .currency = "coin", .amount = 4500,
         .bonus = 1350, .picture = 4},
        {.code = "coin_5", .section = "coin", .payment = Iap, .price = 546000, .currency = "coin", .amount = 7500,
         .bonus = 3000, .picture = 5},
        {.code = "coin_6", .section = "coin", .payment = Iap, .price = 1091000, .currency = "coin", .amount = 15000,
         .bonus = 7500, .picture = 6, .badge = "به‌صرفه", .badgeColor = "Green"},

        {.code = "money_1", .section = "convert_money", .price = 10, .currency = "money", .amount = 200, .picture = 2},
        {.code = "money_2", .section = "convert_money", .price = 50, .currency = "money", .amount = 1000, .bonus = 100,
         .picture = 4},
        {.code = "money_3", .section = "convert_money", .price = 200, .currency = "money", .amount = 4000, .bonus = 800,
         .picture = 6, .badge = "به‌صرفه", .badgeColor = "Green"},
        {.code = "token_1", .section = "convert_token", .price = 5, .currency = "token", .amount = 25, .picture = 2},
        {.code = "token_2", .section = "convert_token", .price = 20, .currency = "token", .amount = 100, .bonus = 10,
         .picture = 4},
        {.code = "token_3", .section = "convert_token", .price = 60, .currency = "token", .amount = 300, .bonus = 60,
         .picture = 6, .badge = "به‌صرفه", .badgeColor = "Green"},
        {.code = "stamina_1", .section = "stamina_kit", .price = 8, .currency = "stamina", .amount = 20, .picture = 2},
        {.code = "stamina_2", .section = "stamina_kit", .price = 24, .currency = "stamina", .amount = 60, .bonus = 6,
         .picture = 4},
        {.code = "stamina_3", .section = "stamina_kit", .price = 64, .currency = "stamina", .amount = 160, .bonus = 32,
         .picture = 6, .badge = "به‌صرفه", .badgeColor = "Green"},
        {.code = "health_1", .section = "health_kit", .price = 8, .currency = "health", .amount = 7, .picture = 2},
        {.code = "health_2", .section = "health_kit", .price = 24, .currency = "health", .amount = 21, .bonus = 2,
         .picture = 4},
        {.code = "health_3", .section = "health_kit", .price = 64, .currency = "health", .amount = 56, .bonus = 11,
         .picture = 6, .badge = "به‌صرفه", .badgeColor = "Green"},

        {.code = "energy-x2", .section = "energy", .payment = Ad, .price = 1, .currency = "energy", .amount = 2,
         .picture = 2, .most = 3, .title = "2تایی", .advert = AdvertUnit::EnergyX2},
        {.code = "energy_full", .section = "energy", .price = 80, .currency = "energy", .amount = 6, .picture = 6,
         .most = 3, .title = "6تایی"},
    };
    // clang-format on
    return products;
}

/// Sales are counted in windows: a day, or as long as an offer lasts. Windows are named by their end, the same for all.
struct Sales
{
    Sales(Call& call, const Product& product) : product(product)
    {
        const qint64 length = product.isOffer ? offerMs : dayMs;
        const qint64 number = call.nowMs / length;
        endsAtMs = (number + 1) * length;
        isOnSale = !product.turn || number % 2 == *product.turn;
        const auto row = call.data.First("SELECT * FROM shop_sales WHERE account = ? AND code = ? AND endsAt >= ?",
                                         call.account, product.code, endsAtMs);
        count = row ? row->Number("count") : 0;
        // What was sold in a later window, before the clock was set back, counts for this one instead.
        if (isOnSale && row && row->Number("endsAt") > endsAtMs)
            call.data.Run("UPDATE shop_sales SET endsAt = ? WHERE account = ? AND code = ?", endsAtMs, call.account,
                          product.code);
    }
    bool IsOver() const { return product.most > 0 && count >= product.Limit(); }
    void CountOne(Call& call)
    {
        call.data.Run("INSERT OR REPLACE INTO shop_sales VALUES (?, ?, ?, ?)", call.account, product.code, endsAtMs,
                      ++count);
    }
    const Product& product;
    qint64 endsAtMs;
    bool isOnSale;
    qint64 count;
};

const Product& ProductFrom(Call& call)
{
    const QString code = call.Get<QString>("code");
    const auto found = std::ranges::find(Products(), code, &Product::code);
    if (found == Products().end())
        throw Refusal("NOT_FOUND", "shop.not_found");
    return *found;
}

QString Amount(qint64 amount, const QString& currency)
{
    // Written as the game writes balances and prices.
    static const QLocale grouping(QLocale::English);
    return grouping.toString(amount) + ' ' + CurrencyOf(currency).word;
}

Json DescribeItem(const BundledItem& item)
{
    if (item.currency.isEmpty())
        return {{"code", item.pack}, {"titleKey", Packs::Find(item.pack).title}, {"quantity", item.amount}};
    return {{"code", item.currency},
            {"titleKey", Amount(item.amount, item.currency)},
            {"quantity", 1},
            {"rewardCurrency", item.currency},
            {"rewardAmount", item.amount}};
}

Json Describe(Call& call, const Sales& sales, int place)
{
    const Product& product = sales.product;
    Json shown{{"code", product.code}, {"section", product.section}};
    const char* const action = product.IsPack() ? "GRANT_PACK" : *product.currency ? "GRANT_CURRENCY" : "GRANT_BUNDLE";
    shown["action"] = action;
    if (*product.currency)
        shown["rewardCurrency"] = product.currency;
    shown["rewardAmount"] = product.amount;
    shown["bonusAmount"] = product.bonus;
    shown["purchaseType"] = paymentNames[int(product.payment)];
    shown["sortOrder"] = place;
    if (product.price > 0)
        shown["price"] = product.price;
    if (product.listPrice > 0)
        shown["listPrice"] = product.listPrice;
    if (product.payment == Payment::Iap)
        shown["sku"] = product.Sku();
    if (*product.badge)
        shown["metadata"] = {{"badge", {{"color", product.badgeColor}, {"title", product.badge}}}};

    if (product.IsPack())
    {
        const Packs::Kind& pack = Packs::Find(product.code);
        shown["titleKey"] = pack.title;
        shown["imageUrl"] = pack.Picture(call);
        shown["colors"] = pack.colors;
        if (product.isOffer)
            shown["featuredPlayers"] = Packs::FeaturedPlayers(call, pack);
    }
    else
    {
        shown["titleKey"] =
            *product.title ? QString(product.title) : Amount(product.amount + product.bonus, product.currency);
        shown["imageUrl"] = ImageUrl(
            call, "shopProducts",
            *product.currency ? QStringLiteral("%1-%2").arg(product.currency).arg(product.picture) : product.code);
    }
    for (const BundledItem& item : product.items)
        shown["items"].push_back(DescribeItem(item));

    if (product.most > 0)
    {
        shown["claimed"] = sales.count;
        shown["maxCount"] = product.Limit();
        shown["windowKind"] = product.isOffer ? "offer" : "daily";
        if (!product.isOffer)
            shown["nextResetAt"] = sales.endsAtMs;
        else if (product.most == 1)
            shown["purchased"] = sales.IsOver();
    }
    if (product.isOffer)
        shown["offerExpiresAt"] = sales.endsAtMs;
    return shown;
}

Json List(Call& call)
{
    const auto wanted = call.Get<std::vector<QString>>("sections", {});
    const bool hasTiredPlayers = !EnergyExperiment::PaysWithEnergy(call);
    Json sections = Json::array();
    for (const Product& product : Products())
    {
        const Sales sales(call, product);
        // A gift that was taken has no look of its own, so it goes until tomorrow.
        const bool isOfUse = hasTiredPlayers || product.currency != QLatin1String("stamina");
        if (!sales.isOnSale || !isOfUse || (product.payment == Payment::Free && sales.IsOver()) ||
            (!wanted.empty() && std::ranges::find(wanted, QString(product.section)) == wanted.end()))
            continue;
        if (sections.empty() || sections.back()["section"] != product.section)
            sections.push_back({{"section", product.section}, {"products", Json::array()}});
        Json& products = sections.back()["products"];
        products.push_back(Describe(call, sales, int(products.size()) + 1));
    }
    return {{"sections", sections}};
}

/// Nobody pays for what his balance has no room for. Prizes may pass the cap, and so may the bonus on top.
void RefuseWhatIsFull(Call& call, const Product& product)
{
    if (product.currency == QLatin1String("energy") && Wallet::EnergyFullAtMs(call) <= call.nowMs)
        throw Refusal("CONFLICT", "economy.energy_full");
    if (product.currency == QLatin1String("token") &&
        Wallet::Balances(call)["token"].get<qint64>() + product.amount > tokenCap)
        throw Refusal("CONFLICT", "client.currency_cap_exceeded");
}

void Grant(Call& call, const Product& product)
{
    Json bundle = Json::object();
    const auto addPack = [&bundle](const QString& code, int count) {
        bundle["packs"].push_back({{"code", code}, {"count", count}});
    };
    if (*product.currency)
        bundle[CurrencyOf(product.currency).reward] = product.amount + product.bonus;
    else if (product.items.empty())
        addPack(product.code, 1);
    for (const BundledItem& item : product.items)
        if (item.currency.isEmpty())
            addPack(item.pack, item.amount);
        else
            bundle[CurrencyOf(item.currency).reward] = item.amount;
    Rewards::Grant(call, bundle);
}

Json Buy(Call& call)
{
    const Product& product = ProductFrom(call);
    if (product.payment != Payment::Coin)
        throw Refusal("VALIDATION_ERROR", "shop.not_purchasable");
    Sales sales(call, product);
    if (!sales.isOnSale)
        throw Refusal("CONFLICT", "shop.offer_not_active");
    if (sales.IsOver())
        throw Refusal("CONFLICT", "shop.offer_already_purchased");
    RefuseWhatIsFull(call, product);
    Wallet::Charge(call, "coin", product.price);
    Grant(call, product);
    if (product.most > 0)
        sales.CountOne(call);
    return {{"balances", Wallet::Balances(call)}};
}

Json ClaimFree(Call& call)
{
    const Product& product = ProductFrom(call);
    if (product.payment != Payment::Ad && product.payment != Payment::Free)
        throw Refusal("VALIDATION_ERROR", "shop.not_claimable");
    Sales sales(call, product);
    if (sales.IsOver())
        throw Refusal("CONFLICT", "shop.already_claimed");
    if (product.advert && !Adverts::TryUse(call, *product.advert))
        throw Refusal("CONFLICT", "shop.ad_not_watched");
    // An advert that was watched is paid out whatever has changed meanwhile.
    if (product.payment == Payment::Free)
        RefuseWhatIsFull(call, product);
    sales.CountOne(call);
    // The count goes on after the grant: the game tells by its multiples whether it was given something.
    if (product.payment == Payment::Free || sales.count % product.price == 0)
        Grant(call, product);
    return {{"balances", Wallet::Balances(call)}, {"nextResetAt", sales.endsAtMs}};
}

const Product* SoldForMoney(const QString& sku)
{
    for (const Product& product : Products())
        if (product.payment == Payment::Iap && product.Sku() == sku)
            return &product;
    return nullptr;
}

const Feature shop{{
    .schema = "CREATE TABLE IF NOT EXISTS shop_sales (account TEXT, code TEXT, endsAt INTEGER NOT NULL, "
              "count INTEGER NOT NULL, PRIMARY KEY (account, code))",
    .procedures = {{"shop_list", List}, {"shop_buy", Buy}, {"shop_claim_free", ClaimFree}},
}};
}

bool Shop::SellsForMoney(const QString& sku)
{
    return SoldForMoney(sku) != nullptr;
}

Shop::Delivery Shop::Deliver(Call& call, const QString& sku)
{
    const Product* product = SoldForMoney(sku);
    if (!product)
        throw Refusal("NOT_FOUND", "shop.not_found");
    Grant(call, *product);
    return {product->currency, product->amount + product->bonus};
}
