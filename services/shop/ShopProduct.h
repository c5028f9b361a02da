#pragma once

#include "services/cards/PlayerCardModel.h"

#include <map>

enum class ShopPurchaseType
{
    Coin = 0,
    Iap = 1, // real money, at the device's app store
    Ad = 2,
    Free = 3,
    Unknown = 4, // of a later game; the shop leaves such products out
};
/// By name, in any letter case; a number is read too.
void to_json(Json& json, ShopPurchaseType type);
void from_json(const Json& json, ShopPurchaseType& type);

struct ProductBadge
{
    QString Color; // "Red", "Yellow" or "Green", in any letter case
    QString Title;
    static constexpr auto Fields()
    {
        return FieldList(Field("color", &ProductBadge::Color), Field("title", &ProductBadge::Title));
    }
};
struct ProductMetadata
{
    std::optional<ProductBadge> Badge;
    static constexpr auto Fields() { return FieldList(Field("badge", &ProductMetadata::Badge)); }
};

/// Texts for `ProductColorResolver`.
struct ProductColors
{
    QString Preview;
    QString Opening;
    static constexpr auto Fields()
    {
        return FieldList(Field("preview", &ProductColors::Preview), Field("opening", &ProductColors::Opening));
    }
};

struct ShopBundleItem
{
    QString Code;
    QString TitleKey;
    int Quantity = 0;
    QString RewardCurrency;
    std::optional<qint64> RewardAmount;
    static constexpr auto Fields()
    {
        using I = ShopBundleItem;
        return FieldList(Field("code", &I::Code), Field("titleKey", &I::TitleKey), Field("quantity", &I::Quantity),
                         Field("rewardCurrency", &I::RewardCurrency), Field("rewardAmount", &I::RewardAmount));
    }
};

/// One thing on sale, as the server offers it to this player now. Times are UTC milliseconds; what is empty has no
/// value, which is something else than 0.
struct ShopProduct
{
    static inline const QString GRANT_PACK_ACTION = QStringLiteral("GRANT_PACK");
    static inline const QString GRANT_BUNDLE_ACTION = QStringLiteral("GRANT_BUNDLE");

    QString Code; // also the code of the pack that it sells, and the name of the advert that pays for it
    QString Section;
    QString Action;
    QString RewardCurrency; // wallet key, empty for packs
    qint64 RewardAmount = 0;
    qint64 BonusAmount = 0; // on top
    ShopPurchaseType PurchaseType = ShopPurchaseType::Coin;
    int SortOrder = 0;
    std::optional<qint64> Price; // coins, money or adverts
    std::optional<qint64> ListPrice;
    QString Sku; // at the app store
    QString TitleKey;
    QString ImageUrl;
    QString Description;
    std::optional<ProductMetadata> Metadata;
    std::optional<ProductColors> Colors;
    std::vector<PlayerCardModel> FeaturedPlayers;
    std::vector<ShopBundleItem> Items;
    std::optional<int> Claimed; // in the running window: times taken, or adverts watched
    std::optional<qint64> NextResetAt;
    std::optional<qint64> OfferExpiresAt;
    std::optional<bool> Purchased;
    QString WindowKind;
    std::optional<int> MaxCount;

    bool IsFree() const { return Price.value_or(0) < 1; }
    bool HasDiscount() const { return ListPrice && Price && *Price < *ListPrice; }
    qint64 TotalReward() const { return RewardAmount + BonusAmount; }
    bool GrantsPacks() const { return Action == GRANT_PACK_ACTION || Action == GRANT_BUNDLE_ACTION; }

    static constexpr auto Fields()
    {
        using P = ShopProduct;
        return FieldList(
            Field("code", &P::Code), Field("section", &P::Section), Field("action", &P::Action),
            Field("rewardCurrency", &P::RewardCurrency), Field("rewardAmount", &P::RewardAmount),
            Field("bonusAmount", &P::BonusAmount), Field("purchaseType", &P::PurchaseType),
            Field("sortOrder", &P::SortOrder), Field("price", &P::Price), Field("listPrice", &P::ListPrice),
            Field("sku", &P::Sku), Field("titleKey", &P::TitleKey), Field("imageUrl", &P::ImageUrl),
            Field("description", &P::Description), Field("metadata", &P::Metadata), Field("colors", &P::Colors),
            Field("featuredPlayers", &P::FeaturedPlayers), Field("items", &P::Items), Field("claimed", &P::Claimed),
            Field("nextResetAt", &P::NextResetAt), Field("offerExpiresAt", &P::OfferExpiresAt),
            Field("purchased", &P::Purchased), Field("windowKind", &P::WindowKind), Field("maxCount", &P::MaxCount));
    }
};
/// Products are shared by all who show them; a refresh brings new ones.
using ShopProductPointer = std::shared_ptr<const ShopProduct>;
using ShopProducts = std::vector<ShopProductPointer>;
/// By section ("coin"), in the order in which they are shown.
using ShopSections = std::map<QString, ShopProducts>;
