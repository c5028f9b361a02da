#pragma once

#include "doors/PackPages.h"
#include "flows/packs/ICardCapPrompt.h"
#include "foundation/screens/Everyday.h"
#include "services/assets/AssetWarmupService.h"
#include "services/cards/PlayerCardService.h"

/// How the card of a pack is shown.
enum class PackOpeningStyle
{
    Walkout = 0,
    Classic = 1,
};

class PackOpeningSettings
{
public:
    /// From the data that the game is built with.
    PackOpeningSettings();
    explicit PackOpeningSettings(PackOpeningStyle style) : style(style) {}
    PackOpeningStyle Style() const { return style; }
    bool IsWalkout() const { return style == PackOpeningStyle::Walkout; }

private:
    PackOpeningStyle style;
};

/// The client's side of opening one pack, from the server's answer to the page that shows what was in it. Every message
/// about a failure comes from here.
class IPackOpeningLauncher
{
public:
    virtual ~IPackOpeningLauncher() = default;
    /// Opens the pack that a product sells. For somebody who has left by then it stays closed, among his own.
    virtual Task<> OpenAsync(ShopProductPointer product, CancellationToken token) = 0;
    /// Opens an owned pack.
    virtual Task<> OpenAsync(QString code, CancellationToken token) = 0;
    /// Opens an owned pack and shows nothing yet: gives the model of the page, or null when there is nothing to show.
    /// `loading`, the caller's overlay, goes as soon as the player is asked or told something; it may be null.
    virtual Task<DataModelPointer> PrepareAsync(QString code, LoadingHandle* loading, CancellationToken token) = 0;
    virtual Task<> ShowAsync(DataModelPointer prepared, CancellationToken token) = 0;
};

/// A token says whether somebody still wants to see the card. The pack is opened all the same, and the club's facts are
/// brought up to date. One pack is opened at a time.
class PackOpeningLauncher : public IPackOpeningLauncher
{
public:
    static inline const QString CARD_JOINED = QStringLiteral("%1 به تیم تو پیوست!");
    static inline const QString PACK_OPENED =
        QStringLiteral("بسته‌ات باز شد و جایزه‌اش رسید");
    static inline const QString PACK_WAITS =
        QStringLiteral("بسته‌ات در «بسته‌های تو» منتظر است");
    /// How often an opening is asked for when no answer comes. Only the answer tells which card was in the pack.
    static constexpr int OPENING_ATTEMPTS = 3;
    /// The pack is spent by then, so its card is asked for more than once.
    static constexpr int CARD_ATTEMPTS = 4;
    static constexpr double PAUSE_SECONDS = 1;
    static constexpr double LONGEST_PAUSE_SECONDS = 16;

    struct Services : Everyday
    {
        PacksService& packs;
        PaidCalls& paid;
        FreshFacts& facts;
        PlayerCardService& playerCards;
        AssetWarmupService& assetWarmup;
        ICardCapPrompt& cardCapPrompt;
        const PackOpeningSettings& settings;
    };
    explicit PackOpeningLauncher(Services services) : services(services) {}
    ~PackOpeningLauncher() override { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    Task<> OpenAsync(ShopProductPointer product, CancellationToken token) override
    {
        return OpenAsync(product->Code, product, std::move(token));
    }
    Task<> OpenAsync(QString code, CancellationToken token) override
    {
        return OpenAsync(std::move(code), nullptr, std::move(token));
    }
    Task<DataModelPointer> PrepareAsync(QString code, LoadingHandle* loading, CancellationToken token) override
    {
        return PrepareAsync(std::move(code), nullptr, loading, std::move(token));
    }
    Task<> ShowAsync(DataModelPointer prepared, CancellationToken token) override;

private:
    /// `product` is null for an owned pack.
    Task<> OpenAsync(QString code, ShopProductPointer product, CancellationToken token);
    Task<DataModelPointer> PrepareAsync(QString code, ShopProductPointer product, LoadingHandle* loading,
                                        CancellationToken token);
    Task<Result<DataModelPointer>> DrawAsync(QString code, ShopProductPointer product, CancellationToken token);
    Task<Result<OpenPackResponse>> AskAsync(QString code);
    /// The player paid for a pack and saw neither it nor its card. He hears of it as soon as the server can be heard.
    Task<> TellWhatBecameOfAsync(QString code, int ownedBefore);
    Task<QString> DescribeAsync(Result<OpenPackResponse> opening);
    int Owned(const QString& code) const;
    Task<Result<DataModelPointer>> ShowCardAsync(int cardId, QString code, ShopProductPointer product,
                                                 QString packImage, Until unwanted);
    Task<Result<DataModelPointer>> ShowDuplicateAsync(DrawnCardModel item, QString code, ShopProductPointer product,
                                                      QString packImage, Until unwanted);
    Task<PlayerCardPointer> FetchCardAsync(int cardId, CancellationToken token);
    Task<> SellThenRetryAsync(QString code, ShopProductPointer product);
    QString PackImage(const QString& code, const ShopProductPointer& product) const;
    static CurrencyKey DuplicateCurrency(const QString& name);

    Services services;
    std::set<QString> unheard; // codes of bought packs whose opening got no answer
    CancellationSource life;
};

struct PackOpeningInstaller
{
    static void InstallBindings(Container& container);
};
