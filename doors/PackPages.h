#pragma once

#include "foundation/screens/PresenterBase.h"
#include "services/currency/Currency.h"
#include "services/packs/PacksService.h"

/// A pack before it is bought, or an owned one before it is opened. One of the two is set.
class PackPreviewPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/PackPreview";
    explicit PackPreviewPageDataModel(ShopProductPointer product) : DataModelBase(ADDRESS), Product(std::move(product))
    {
    }
    explicit PackPreviewPageDataModel(PackInventoryEntry ownedPack)
        : DataModelBase(ADDRESS), OwnedPack(std::move(ownedPack))
    {
    }
    const ShopProductPointer Product;
    const std::optional<PackInventoryEntry> OwnedPack;
    bool IsOwned() const { return OwnedPack.has_value(); }
};

/// What came out of a pack: a new card, or what a card is worth that the club had already.
class PackRevealDataModel : public DataModelBase
{
public:
    const PlayerCardPointer Card;
    const ShopProductPointer Product; // that was bought; none when an owned pack was opened
    const QString PackCode;
    const std::optional<int> BannerAssetId;
    const bool IsDuplicate;
    const CurrencyKey DupCurrencyKey = CurrencyKey::Coin;
    const int DupAmount = 0;

protected:
    PackRevealDataModel(const char* address, PlayerCardPointer card, ShopProductPointer product, QString packCode)
        : DataModelBase(address),
          Card(std::move(card)),
          Product(std::move(product)),
          PackCode(std::move(packCode)),
          BannerAssetId(Card ? Card->BannerAssetId : std::nullopt),
          IsDuplicate(false)
    {
    }
    PackRevealDataModel(const char* address, CurrencyKey dupCurrencyKey, int dupAmount, ShopProductPointer product,
                        QString packCode)
        : DataModelBase(address),
          Product(std::move(product)),
          PackCode(std::move(packCode)),
          IsDuplicate(true),
          DupCurrencyKey(dupCurrencyKey),
          DupAmount(dupAmount)
    {
    }
};

/// The classic reveal.
class PackOpeningPageDataModel : public PackRevealDataModel
{
public:
    static constexpr const char* ADDRESS = "Page/PackOpening";
    PackOpeningPageDataModel(PlayerCardPointer card, ShopProductPointer product, QString packCode)
        : PackRevealDataModel(ADDRESS, std::move(card), std::move(product), std::move(packCode))
    {
    }
    PackOpeningPageDataModel(CurrencyKey dupCurrencyKey, int dupAmount, ShopProductPointer product, QString packCode)
        : PackRevealDataModel(ADDRESS, dupCurrencyKey, dupAmount, std::move(product), std::move(packCode))
    {
    }
};

/// The player walks out of the light.
class PackWalkoutPageDataModel : public PackRevealDataModel
{
public:
    static constexpr const char* ADDRESS = "Page/PackWalkout";
    PackWalkoutPageDataModel(PlayerCardPointer card, ShopProductPointer product, QString packCode, QString packImageUrl)
        : PackRevealDataModel(ADDRESS, std::move(card), std::move(product), std::move(packCode)),
          PackImageUrl(std::move(packImageUrl))
    {
    }
    PackWalkoutPageDataModel(CurrencyKey dupCurrencyKey, int dupAmount, ShopProductPointer product, QString packCode,
                             QString packImageUrl)
        : PackRevealDataModel(ADDRESS, dupCurrencyKey, dupAmount, std::move(product), std::move(packCode)),
          PackImageUrl(std::move(packImageUrl))
    {
    }
    const QString PackImageUrl; // before it shatters
};

/// What a pack may hold.
class PackInfoPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/PackInfo";
    PackInfoPopupDataModel(QString packCode, QString packName)
        : DataModelBase(ADDRESS), PackCode(std::move(packCode)), PackName(std::move(packName))
    {
    }
    explicit PackInfoPopupDataModel(ShopProductPointer product)
        : DataModelBase(ADDRESS), PackCode(product->Code), PackName(product->TitleKey), Product(std::move(product))
    {
    }
    const QString PackCode;
    const QString PackName;
    const ShopProductPointer Product; // It knows all that is shown; without it the server is asked.
};
