/*
 * Opens a pack on the server and turns the answer into the model of a page. OpenAsync shows an
 * overlay and goes through PrepareAsync, which calls DrawAsync and turns its failures into a
 * toast, an offer to sell cards, or silence. DrawAsync holds the payment turn while it asks the
 * server and loads the card with its pictures. When a bought pack gets no answer, a background
 * task goes on asking, and `unheard` keeps the codes such tasks look after. The caller's token
 * doesn't stop the opening itself; its retries and the background asking follow `life`.
 */
#include "flows/packs/PackOpeningLauncher.h"

#include "engine/assets/AssetCatalog.h"
#include "engine/container/Wire.h"
#include "foundation/images/AssetCategories.h"
#include "server/errors/IsAnswer.h"
#include "server/errors/ShowError.h"

namespace {
const QString tag = QStringLiteral("[PackOpeningLauncher] ");
const Facts touched{Fact::Wallet, Fact::Packs, Fact::Squad, Fact::Conditions};

QString Named(const QString& code, const GameServerError& error)
{
    return QStringLiteral(" (code=%1, key=%2)").arg(code, error.Key);
}
GameServerError UnexpectedResponse()
{
    return GameServerError::Client(QStringLiteral("client.unexpected_response"));
}
}

PackOpeningSettings::PackOpeningSettings()
{
    // Without the data the object is empty and the style is walkout. Any word other than "classic"
    // gives walkout, too.
    const Json data = AssetCatalog::LoadData(QStringLiteral("PackOpeningSettings")).value_or(Json::object());
    style = data.value("style", "walkout") == "classic" ? PackOpeningStyle::Classic : PackOpeningStyle::Walkout;
}

Task<> PackOpeningLauncher::OpenAsync(QString code, ShopProductPointer product, CancellationToken token)
{
    if (token.IsCancelled())
        co_return;
    // Stays up until the page has been shown, unless PrepareAsync drops it early to tell the
    // player something.
    LoadingHandle overlay = co_await services.loading.ShowAsync();
    const DataModelPointer page = co_await PrepareAsync(code, product, &overlay, token);
    if (page)
        co_await ShowAsync(page, token);
}

Task<> PackOpeningLauncher::ShowAsync(DataModelPointer prepared, CancellationToken)
{
    co_await services.pages.ShowAsync(prepared);
}

Task<DataModelPointer> PackOpeningLauncher::PrepareAsync(QString code, ShopProductPointer product,
                                                         LoadingHandle* loading, CancellationToken token)
{
    // Copied before the first wait. The members may be gone when the launcher has ended, but this
    // copy still tells that end from a caller who has left.
    const CancellationToken alive = life.Token();
    GameServerError error;
    try
    {
        const Result<DataModelPointer> drawn = co_await DrawAsync(code, product, token);
        if (drawn.IsSuccess())
            co_return drawn.Value();
        error = drawn.Error();
    }
    catch (const Cancelled&)
    {
        // If the launcher itself has ended, the cancellation goes on upwards before a member is
        // touched. Otherwise the player has left or another payment was open, and null says that
        // there is nothing to show.
        alive.ThrowIfCancelled();
        services.logger.Debug(tag + "pack open canceled (code=" + code + ")");
        co_return nullptr;
    }
    catch (const GameServerException& failure)
    {
        error = failure.Error.value_or(GameServerError());
        services.logger.Error(std::current_exception(), tag + "pack open failed" + Named(code, error));
    }
    catch (...)
    {
        alive.ThrowIfCancelled();
        error = UnexpectedResponse();
        services.logger.Error(std::current_exception(), tag + "pack open failed unexpectedly (code=" + code + ")");
    }
    if (loading)
        loading->Dispose();
    // The sale runs on by itself, since the caller gets null now. After a sale the retry goes
    // through OpenAsync, which shows the page itself, even if the caller had only asked for a
    // prepared model.
    if (error.Key == "owned_cards.cap_reached")
        Forget(SellThenRetryAsync(code, product));
    else
        ShowError(services.toasts, error);
    co_return nullptr;
}

Task<Result<DataModelPointer>> PackOpeningLauncher::DrawAsync(QString code, ShopProductPointer product,
                                                              CancellationToken token)
{
    // Held until the card is ready, or another tap would open the next pack of the stack.
    const std::optional<PaymentTurn> turn = services.paid.TryBegin(touched);
    if (!turn)
    {
        services.logger.Info(tag + "ignored while another payment is open (code=" + code + ")");
        // Thrown as a cancellation so that PrepareAsync gives null without a toast: a second tap
        // is no failure.
        throw Cancelled();
    }
    // Once it is open, nobody lists the pack any more.
    const QString packImage = PackImage(code, product);
    // Must be read before the call, because the follow-up compares it with the count afterwards.
    const int ownedBefore = Owned(code);
    const Result<OpenPackResponse> reply = co_await AskAsync(code);
    if (!reply.IsSuccess())
    {
        services.logger.Error(tag + "packs_open failed" + Named(code, reply.Error()));
        // Only a bought pack without an answer is followed up. The follow-up gets its own payment
        // turn only after this method has released the one it holds. It starts before the token is
        // looked at, so a player who has left gets no toast now but still hears later what became
        // of his pack.
        if (product && !IsAnswer(reply.Error()))
            Forget(TellWhatBecameOfAsync(code, ownedBefore));
        token.ThrowIfCancelled();
        co_return Result<DataModelPointer>::Fail(reply.Error());
    }
    // The pack has left the list with the answer, so the reveal need not wait for what else is new.
    turn->Outdate();
    // Comes after Outdate, because the club's facts have changed even when nobody waits for the
    // card any more.
    token.ThrowIfCancelled();
    const std::vector<DrawnCardModel>& items = reply.Value().Items;
    if (items.empty())
    {
        services.logger.Error(tag + "packs_open returned no items (code=" + code + ")");
        co_return Result<DataModelPointer>::Fail(UnexpectedResponse());
    }
    // Only the first item is shown. One without a card id is taken for a duplicate that was paid
    // out in a currency.
    const DrawnCardModel& first = items.front();
    co_return co_await (first.PlayerCardId ? ShowCardAsync(*first.PlayerCardId, code, product, packImage, token)
                                           : ShowDuplicateAsync(first, code, product, packImage, token));
}

Task<Result<OpenPackResponse>> PackOpeningLauncher::AskAsync(QString code)
{
    // Three tries have two pauses of one second between them. A refusal is an answer, too, and
    // ends the loop at once. The pause follows `life` and not the player's token, so the opening
    // goes on without him.
    for (int attempt = 1;; ++attempt)
    {
        const Result<OpenPackResponse> reply = co_await services.packs.OpenPackAsync(code, {});
        const bool isAnswered = reply.IsSuccess() || IsAnswer(reply.Error());
        // An answer to a later tap ends the follow-up of this code as well, since that looks into
        // `unheard` after each wait.
        if (isAnswered)
            unheard.erase(code);
        if (isAnswered || attempt == OPENING_ATTEMPTS)
            co_return reply;
        co_await FrameLoop::Current().Delay(PAUSE_SECONDS, life.Token(), TimeKind::Real);
    }
}

Task<> PackOpeningLauncher::TellWhatBecameOfAsync(QString code, int ownedBefore)
{
    // One follow-up for each code: while one is running, the insertion fails and a second would
    // only repeat its news.
    if (!unheard.insert(code).second)
        co_return;
    // Until somebody has heard the answer. Nobody else can pay while it is asked for, so it is asked for less and less.
    for (double pause = PAUSE_SECONDS; unheard.contains(code); pause = std::min(2 * pause, LONGEST_PAUSE_SECONDS))
    {
        // The pauses are 1, 2, 4, 8 and 16 seconds, and 16 from then on. A `continue` doubles the
        // pause as well, so a round that found no free turn also lengthens the next wait.
        co_await FrameLoop::Current().Delay(pause, life.Token(), TimeKind::Real);
        // Owned reads the cached inventory, which has to be fresh before its count can tell
        // whether the pack was opened.
        co_await services.facts.UntilFreshAsync({Fact::Packs, Fact::Squad});
        const std::optional<PaymentTurn> turn = services.paid.TryBegin(touched);
        // Asked again with the turn in hand: during the waits above another opening of this code
        // may have been answered.
        if (!turn || !unheard.contains(code))
            continue;
        turn->KeepQuiet();
        // With 0 owned before, 1 now means that the pack waits and 0 that it was opened; `owned >=
        // ownedBefore` alone would take 0 and 0 for a waiting pack. With 2 before, 2 still wait,
        // while 1 means that one was opened.
        if (const int owned = Owned(code); owned > 0 && owned >= ownedBefore)
        {
            unheard.erase(code);
            services.toasts.Show(PACK_WAITS, ToastType::Info);
            co_return;
        }
        // It was opened. The server remembers the call, and repeats its answer.
        const Result<OpenPackResponse> reply = co_await services.packs.OpenPackAsync(code, {});
        if (!reply.IsSuccess() && !IsAnswer(reply.Error()))
            continue;
        unheard.erase(code);
        const QString news = co_await DescribeAsync(reply);
        services.toasts.Show(news, ToastType::Success);
    }
}

Task<QString> PackOpeningLauncher::DescribeAsync(Result<OpenPackResponse> opening)
{
    const std::vector<DrawnCardModel>& items = opening.Value().Items; // none after a refusal
    if (items.empty() || !items.front().PlayerCardId)
        co_return PACK_OPENED;
    // The pack is open whatever happens here, so a card that can't be fetched costs only its name
    // in the message. A cancellation isn't caught and ends the follow-up.
    try
    {
        const PlayerCardPointer card = co_await FetchCardAsync(*items.front().PlayerCardId, life.Token());
        co_return CARD_JOINED.arg(card->DisplayName);
    }
    catch (const GameServerException&)
    {
        co_return PACK_OPENED;
    }
}

Task<Result<DataModelPointer>> PackOpeningLauncher::ShowDuplicateAsync(DrawnCardModel item, QString code,
                                                                       ShopProductPointer product, QString packImage,
                                                                       Until unwanted)
{
    using Model = Result<DataModelPointer>;
    if (!item.DupAmount || item.DupCurrency.isEmpty())
    {
        services.logger.Error(tag + "packs_open returned a duplicate item with no dupCurrency/dupAmount (code=" + code +
                              ")");
        co_return Model::Fail(UnexpectedResponse());
    }
    const CurrencyKey currency = DuplicateCurrency(item.DupCurrency);
    // The classic page's model takes no pack image, so only the walkout has a picture to wait for.
    if (!services.settings.IsWalkout())
        co_return Model::Ok(std::make_shared<PackOpeningPageDataModel>(currency, *item.DupAmount, product, code));
    co_await services.assetWarmup.WarmAsync(unwanted, {{packImage, AssetCategories::ShopProducts}});
    co_return Model::Ok(
        std::make_shared<PackWalkoutPageDataModel>(currency, *item.DupAmount, product, code, packImage));
}

Task<Result<DataModelPointer>> PackOpeningLauncher::ShowCardAsync(int cardId, QString code, ShopProductPointer product,
                                                                  QString packImage, Until unwanted)
{
    const PlayerCardPointer card = co_await FetchCardAsync(cardId, unwanted);
    // The reveal has no time to wait for a face.
    std::vector<AssetWarmupService::Picture> pictures{{card->PhotoUrl, AssetCategories::PlayerPhotos},
                                                      {card->FlagUrl, AssetCategories::CountryFlags},
                                                      {card->LeagueCardLogoUrl(), AssetCategories::LeagueLogos},
                                                      {card->ClubLogoUrl, AssetCategories::ClubLogos}};
    const bool isWalkout = services.settings.IsWalkout();
    // The styles use different logos of the league. With this one the classic page waits for five
    // pictures, and the walkout for six, as the pack's own comes on top.
    pictures.emplace_back(isWalkout ? card->LeagueLogoUrl : card->LeagueWhiteLogoUrl, AssetCategories::LeagueLogos);
    if (isWalkout)
        pictures.emplace_back(packImage, AssetCategories::ShopProducts);
    co_await services.assetWarmup.WarmAsync(unwanted, pictures);
    if (isWalkout)
        co_return Result<DataModelPointer>::Ok(
            std::make_shared<PackWalkoutPageDataModel>(card, product, code, packImage));
    co_return Result<DataModelPointer>::Ok(std::make_shared<PackOpeningPageDataModel>(card, product, code));
}

Task<PlayerCardPointer> PackOpeningLauncher::FetchCardAsync(int cardId, CancellationToken token)
{
    // Four tries with three pauses between them. The last failure goes to the caller: PrepareAsync
    // makes a toast of it, DescribeAsync a message without the card's name.
    for (int attempt = 1;; ++attempt)
    {
        try
        {
            co_return co_await services.playerCards.GetPlayerDetailAsync(cardId, token);
        }
        catch (const GameServerException&)
        {
            token.ThrowIfCancelled();
            if (attempt == CARD_ATTEMPTS)
                throw;
        }
        // Stands after the handler, because C++ allows no co_await inside a catch block.
        co_await FrameLoop::Current().Delay(PAUSE_SECONDS, token, TimeKind::Real);
    }
}

Task<> PackOpeningLauncher::SellThenRetryAsync(QString code, ShopProductPointer product)
{
    const CancellationToken alive = life.Token();
    try
    {
        const bool hasSold = co_await services.cardCapPrompt.ShowAsync();
        if (!hasSold)
            co_return;
        services.logger.Info(tag + "Retrying pack open after card sell (code=" + code + ").");
        // The first caller's token isn't passed on, so his leaving doesn't stop the retry. If the
        // cap is still reached, PrepareAsync asks the player to sell once more.
        co_await OpenAsync(code, product, {});
    }
    catch (const Cancelled&)
    {
        alive.ThrowIfCancelled();
        services.logger.Debug(tag + "Sell-then-retry canceled (code=" + code + ").");
    }
    catch (...)
    {
        // The end of the launcher passes through; other failures stop here and are only logged.
        alive.ThrowIfCancelled();
        services.logger.Error(std::current_exception(), tag + "Sell-then-retry failed (code=" + code + ").");
    }
}

QString PackOpeningLauncher::PackImage(const QString& code, const ShopProductPointer& product) const
{
    if (product && !product->ImageUrl.isEmpty())
        return product->ImageUrl;
    // For an owned pack, which has no product, or a product without an image. The result is empty
    // when the inventory doesn't list the code.
    const PackInventory& owned = services.packs.GetCachedInventory();
    const auto pack = std::ranges::find(owned, code, &PackInventoryEntry::PackCode);
    return pack == owned.end() ? QString() : pack->ImageUrl;
}

int PackOpeningLauncher::Owned(const QString& code) const
{
    const PackInventory& owned = services.packs.GetCachedInventory();
    const auto pack = std::ranges::find(owned, code, &PackInventoryEntry::PackCode);
    return pack == owned.end() ? 0 : pack->Quantity;
}

CurrencyKey PackOpeningLauncher::DuplicateCurrency(const QString& name)
{
    // A name that matches none of these gives Token, so tokens need no entry here.
    for (const CurrencyKey key : {CurrencyKey::Coin, CurrencyKey::Money, CurrencyKey::Energy})
        if (name == CurrencyCatalog::KeyString(key))
            return key;
    return CurrencyKey::Token;
}

void PackOpeningInstaller::InstallBindings(Container& container)
{
    container.Single<PackOpeningSettings>();
    container.Single<PackOpeningLauncher>(&Wire<PackOpeningLauncher>).As<IPackOpeningLauncher>();
}
