/*
 * Keeps the list of what is on sale and passes purchases to the server. A refresh filters and
 * sorts the reply into sections, replaces the cache and then raises `Changed`. Lookups read only
 * that cache, so they find nothing before the first good refresh. Buying and claiming leave the
 * cache alone; the caller has to refresh afterwards.
 */
#include "services/shop/ShopService.h"

#include "engine/container/Wire.h"
#include "engine/log/EnumName.h"
#include "engine/text/ParseColor.h"
#include "server/errors/KeyAndMessage.h"
#include "services/shop/LoggedCall.h"

void to_json(Json& json, ShopPurchaseType type)
{
    json = EnumName(type);
}

void from_json(const Json& json, ShopPurchaseType& type)
{
    using enum ShopPurchaseType;
    // A whole number is compared with the enum's values, anything else by name: 2, "Ad" and "ad"
    // all give `Ad`. Because the numbers are read from outside, the enum's values must not be
    // renumbered.
    for (const ShopPurchaseType known : {Coin, Iap, Ad, Free})
        if (json.is_number_integer() ? json.get<int>() == int(known)
                                     : json.get<QString>().compare(EnumName(known), Qt::CaseInsensitive) == 0)
        {
            type = known;
            return;
        }
    // 4 ends here as well as 9 or a new name, and `RefreshAsync` then leaves the product out.
    type = Unknown;
}

Task<Result<ShopListResponse>> ShopGameServerApi::ListAsync(std::vector<QString> sections, CancellationToken token)
{
    // Without sections the key is left out altogether rather than sent as an empty list.
    const Json request = sections.empty() ? Json::object() : Json{{"sections", sections}};
    return caller.CallAsync<ShopListResponse>(QStringLiteral("shop_list"), request, std::move(token));
}

// The token is not used, so cancelling does not reach a purchase already asked for; `LoggedCall`
// looks at the token once the reply is in. `ClaimFreeAsync` does the same.
Task<Result<BuyResponse>> ShopGameServerApi::BuyAsync(QString code, CancellationToken)
{
    return paid.AskAsync<BuyResponse>(caller, QStringLiteral("shop_buy"), {{"code", code}}, "code=" + code);
}

Task<Result<ClaimFreeResponse>> ShopGameServerApi::ClaimFreeAsync(QString code, CancellationToken)
{
    return paid.AskAsync<ClaimFreeResponse>(caller, QStringLiteral("shop_claim_free"), {{"code", code}},
                                            "code=" + code);
}

Task<bool> ShopService::EnsureLoadedAsync(CancellationToken token)
{
    // Callers who come while a load is running share it through `loading`. After a failed load
    // `loaded` is still false, so the answer is false and the next call tries again.
    if (!loaded)
        co_await loading.Run([this, token] { return LoadAsync(token); });
    co_return loaded;
}

Task<> ShopService::LoadAsync(CancellationToken token)
{
    // Drops the result, as `EnsureLoadedAsync` reads `loaded` instead.
    co_await RefreshAsync(std::move(token));
}

Task<Result<ShopSections>> ShopService::RefreshAsync(CancellationToken token)
{
    logger.Info(QStringLiteral("shop_list request (unfiltered)"));
    // The number is drawn before the wait, so that a slow older reply can be told from a newer
    // one.
    const int number = lists.Ask();
    const Result<ShopListResponse> reply = co_await api.ListAsync({}, std::move(token));
    // A failure leaves the cache, and `loaded`, as they were.
    if (!reply.IsSuccess())
    {
        logger.Error("shop_list failed " + KeyAndMessage(reply.Error()));
        co_return Result<ShopSections>::Fail(reply.Error());
    }
    // An overtaken reply must not replace newer goods; its caller gets the cache as it stands.
    if (!lists.Take(number))
    {
        logger.Debug(QStringLiteral("shop_list superseded by a newer one"));
        co_return Result<ShopSections>::Ok(cache);
    }
    ShopSections sections;
    for (const std::optional<ShopSection>& section : reply.Value().Sections)
    {
        if (!section || section->Section.isEmpty())
            continue;
        ShopProducts& products = sections[section->Section];
        // If a section's name comes twice, the later one replaces the earlier.
        products.clear();
        for (const ShopProduct& product : section->Products)
            if (product.PurchaseType != ShopPurchaseType::Unknown)
                products.push_back(std::make_shared<const ShopProduct>(product));
        // Products with the same sort order stay as the server sent them.
        std::ranges::stable_sort(products, {}, &ShopProduct::SortOrder);
    }
    // Cache and flag are set before the event, so that listeners already read the new shop. This
    // is a copy, as `sections` is still returned below; the products themselves are shared.
    cache = sections;
    loaded = true;
    Changed.Raise();
    logger.Info(QStringLiteral("shop_list ok (sections=%1)").arg(sections.size()));
    co_return Result<ShopSections>::Ok(std::move(sections));
}

ShopSections ShopService::GetSections(const std::vector<QString>& codes) const
{
    if (codes.empty())
        return cache;
    // Names that are not in the cache are skipped. The result is ordered by section name, not by
    // the order of `codes`.
    ShopSections found;
    for (const QString& code : codes)
        if (const auto section = cache.find(code); section != cache.end())
            found.insert(*section);
    return found;
}

// If a code stands in several sections, the first section by name wins.
ShopProductPointer ShopService::FindByCode(const QString& code) const
{
    if (!code.isEmpty())
        for (const auto& [section, products] : cache)
            for (const ShopProductPointer& product : products)
                if (product->Code == code)
                    return product;
    return nullptr;
}

QStringList ShopService::ImageUrls() const
{
    QStringList urls;
    for (const auto& [section, products] : cache)
        for (const ShopProductPointer& product : products)
            if (!product->ImageUrl.isEmpty())
                urls << product->ImageUrl;
    return urls;
}

namespace {
/// The new balances and times are not needed: whoever buys fetches wallet and shop anew.
template <class Reply>
Task<Result<>> WithoutValue(Task<Result<Reply>> call)
{
    // Keeps success or the error, and lets go of the reply's value.
    const Result<Reply> reply = co_await call;
    co_return reply.IsSuccess() ? Result<>::Ok() : Result<>::Fail(reply.Error());
}
}

Task<Result<>> ShopService::BuyAsync(QString code, CancellationToken token)
{
    const QString procedure = QStringLiteral("shop_buy");
    logger.Info(procedure + " request (code=" + code + ")");
    // This is no coroutine, so the request is logged at the call itself. The life token goes along
    // so that `LoggedCall` stops before it uses the logger of a destroyed service.
    return WithoutValue(LoggedCall(&logger, life.Token(), procedure, code, api.BuyAsync(code, token), token));
}

Task<Result<>> ShopService::ClaimFreeAsync(QString code, CancellationToken token)
{
    const QString procedure = QStringLiteral("shop_claim_free");
    logger.Info(procedure + " request (code=" + code + ")");
    return WithoutValue(LoggedCall(&logger, life.Token(), procedure, code, api.ClaimFreeAsync(code, token), token));
}

std::optional<QColor> ProductColorResolver::Resolve(const QString& text) const
{
    // Keys must be lower case, because the text is lowered before the search: "Navy" finds "navy".
    // The leading ff is full opacity.
    static const std::map<QString, QRgb> named{
        {"red", 0xffff0000},    {"cyan", 0xff00ffff},   {"blue", 0xff0000ff},  {"darkblue", 0xff0000a0},
        {"purple", 0xff800080}, {"yellow", 0xffffff00}, {"lime", 0xff00ff00},  {"lightblue", 0xffadd8e6},
        {"white", 0xffffffff},  {"silver", 0xffc0c0c0}, {"grey", 0xff808080},  {"fuchsia", 0xffff00ff},
        {"black", 0xff000000},  {"orange", 0xffffa500}, {"brown", 0xffa52a2a}, {"magenta", 0xffff00ff},
        {"maroon", 0xff800000}, {"green", 0xff008000},  {"olive", 0xff808000}, {"navy", 0xff000080},
        {"teal", 0xff008080},   {"aqua", 0xff00ffff}};
    // No text means no colour and is no cause for a warning.
    if (text.isEmpty())
        return {};
    if (const auto word = named.find(text.toLower()); word != named.end())
        return QColor::fromRgba(word->second);
    // Text without "#" that is not in the table gives an invalid colour, and so ends in the
    // warning.
    if (const QColor color = text.startsWith('#') ? ParseColor(text) : QColor(); color.isValid())
        return color;
    logger.Warn("[ProductColorResolver] Unparsable color '" + text + "'");
    return {};
}

void ShopInstaller::InstallBindings(Container& container)
{
    container.Single<ShopGameServerApi>(&Wire<ShopGameServerApi>).As<IShopApi>();
    container
        .Single<ShopService>([](Container& c) {
            // Registered while it is made, so `FreshFacts` holds the very shop that the container
            // hands out.
            auto shop = Wire<ShopService>(c);
            c.Get<FreshFacts>().Keep(Fact::Shop, *shop, &ShopService::RefreshAsync);
            return shop;
        })
        .As<IProductPictures>();
    container.Single<ProductColorResolver>(&Wire<ProductColorResolver>);
}
