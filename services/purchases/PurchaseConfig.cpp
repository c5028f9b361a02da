/*
 * Supplies the purchase core with the build's own data and small adapters: store keys, the product
 * catalog, Persian texts, pause events and payment page URLs. In the catalog the shop's products
 * come first, and the built-in list fills in the ids that the shop did not name. A shop that fails
 * or offers nothing for real money leaves the built-in list alone, while a cancelled request
 * passes through as an exception.
 */
#include "services/purchases/PurchaseConfig.h"

#include <QCoreApplication>
#include <QUrl>

#include <limits>
#include <set>

// The values are settings of the build: cmake/StoreKeys.cmake.

QString IapConfig::CafeBazaarPublicKey() const
{
    return QStringLiteral(TOLVAR_CAFEBAZAAR_PUBLIC_KEY);
}

QString IapConfig::MyketPublicKey() const
{
    return QStringLiteral(TOLVAR_MYKET_PUBLIC_KEY);
}

QString IapConfig::DeveloperPayload() const
{
    return QStringLiteral(TOLVAR_DEVELOPER_PAYLOAD);
}

QString IapConfig::ClientVersion() const
{
    return QCoreApplication::applicationVersion();
}

Products IapConfig::GetPaidProducts() const
{
    // The ids are compared exactly with the Sku of the shop's products, so a different letter case
    // would list a product twice.
    return {{"item-test-1", ProductKind::Consumable, 10'000}, {"Bundle_1", ProductKind::Consumable, 22'000},
            {"Bundle_2", ProductKind::Consumable, 55'000},    {"Bundle_3", ProductKind::Consumable, 109'000},
            {"Bundle_4", ProductKind::Consumable, 327'000},   {"Bundle_5", ProductKind::Consumable, 546'000},
            {"Bundle_6", ProductKind::Consumable, 1'091'000}};
}

Task<Products> TolvarProductCatalogProvider::GetPaidProductsAsync(CancellationToken token)
{
    const Products builtIn = config.GetPaidProducts();
    Products all = co_await FetchServerProductsAsync(token);
    if (all.empty())
    {
        logger.Warn(QStringLiteral("[IAP] shop_list produced no IAP products; using the built-in catalog"));
        co_return builtIn;
    }
    const std::size_t fromServer = all.size();
    // The server's entry wins, price included, when both lists hold an id. With 3 products from
    // the server, one of them Bundle_1, 6 of the 7 built-in ones are added and the log reads
    // server=3, builtInOnly=6.
    for (const Product& product : builtIn)
        if (std::ranges::find(all, product.Id, &Product::Id) == all.end())
            all.push_back(product);
    logger.Info(QStringLiteral("[IAP] catalog resolved (server=%1, builtInOnly=%2)")
                    .arg(fromServer)
                    .arg(all.size() - fromServer));
    co_return all;
}

Task<Products> TolvarProductCatalogProvider::FetchServerProductsAsync(CancellationToken token)
{
    try
    {
        const bool isLoaded = co_await shop.EnsureLoadedAsync(token);
        Products found;
        if (!isLoaded)
            co_return found;
        // Shared by all sections, so a product shown in two of them is listed once, with the price
        // met first. IsPaidIap runs before the insert and so guards against the null pointer.
        std::set<QString> seen;
        for (const auto& [section, products] : shop.Current())
            for (const ShopProductPointer& product : products)
                if (IsPaidIap(product.get()) && seen.insert(product->Sku).second)
                    found.push_back({product->Sku, ProductKind::Consumable, ToPrice(product->Price)});
        co_return found;
    }
    catch (const Cancelled&)
    {
        // Swallowed below, a cancellation would look like an empty shop and yield the built-in
        // catalog.
        throw;
    }
    catch (...)
    {
        logger.Warn(std::current_exception(),
                    QStringLiteral("[IAP] shop_list unavailable while building the IAP catalog"));
    }
    co_return {};
}

bool TolvarProductCatalogProvider::IsPaidIap(const ShopProduct* product)
{
    return product && product->PurchaseType == ShopPurchaseType::Iap && !product->Sku.isEmpty();
}

int TolvarProductCatalogProvider::ToPrice(std::optional<qint64> price)
{
    // A missing or negative price becomes 0, and 3'000'000'000 becomes 2'147'483'647 before the
    // cast to int could change it.
    return int(std::clamp<qint64>(price.value_or(0), 0, std::numeric_limits<int>::max()));
}

QString TolvarIapLocalization::GetInitFailedMessage(const QString& storeName) const
{
    const QString store = GetStoreDisplayName(storeName);
    return "برای تکمیل فرآیند پرداخت لطفا اقدام به نصب یا به‌روزرسانی " + store + " کنید.";
}

QString TolvarIapLocalization::GetStoreDisplayName(const QString& storeName)
{
    static const std::map<QString, QString> names{{AppStore::CafeBazaar.Name, "کافه‌بازار"},
                                                  {AppStore::Myket.Name, "مایکت"},
                                                  {AppStore::Apple.Name, "اپ استور"},
                                                  {AppStore::GooglePlay.Name, "پلی استور"}};
    const auto name = names.find(storeName);
    return name == names.end() ? storeName : name->second;
}

// Only a change of this one property is passed on, with the value read at that moment. liveEvents
// is captured by reference and must outlive the subscription.
TolvarApplicationPauseEvent::TolvarApplicationPauseEvent(GameLiveEventsState& liveEvents)
    : changes(liveEvents.PropertyChanged.Subscribe([this, &liveEvents](FeatureState&, const QString& property) {
          if (property == QLatin1String("IsApplicationPaused"))
              paused.Raise(liveEvents.IsApplicationPaused());
      }))
{
}

QString TolvarPaymentGatewayUrlBuilder::BuildUrl(const PurchaseRequestData& request) const
{
    // Percent encoding yields plain ASCII, so Latin-1 loses nothing; "a&b" becomes "a%26b" and
    // cannot start a new parameter.
    const auto escaped = [](const QString& value) { return QString::fromLatin1(QUrl::toPercentEncoding(value)); };
    return config.GatewayBaseUrl() + "PaymentRequest.php?userId=" + escaped(config.PlayerId()) +
           "&shopItem=" + escaped(request.ProductId) + "&purchaseType=" + QString::number(int(request.purchaseType)) +
           "&clientVersion=" + escaped(config.ClientVersion()) + "&appId=" + escaped(config.AppId());
}
