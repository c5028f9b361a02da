/*
 * Fills a popup that describes one pack and the players it may hold. OnInitialize paints what the
 * model and the caches already know and empties the rest. OnOpen then shows the product that came
 * with the model or, without one, starts LoadAsync, which asks the packs service by code. A failed
 * request is logged, shown to the user, and closes the popup.
 */
#include "ui/packs/info/PackInfoPopup.h"

#include "foundation/images/AssetCategories.h"
#include "foundation/screens/UIFactory.h"
#include "server/errors/ShowError.h"

const DeclaredScreen<PackInfoPopupPresenter> declared;

namespace {
/// They live as long as their list does.
template <class Owner>
std::vector<PlayerCardPointer> Players(const std::shared_ptr<Owner>& owner)
{
    std::vector<PlayerCardPointer> players;
    for (const PlayerCardModel& player : owner->FeaturedPlayers)
        players.emplace_back(owner, &player);
    return players;
}
}

void PackInfoPopupView::SetPackImage(const QString& url)
{
    Forget(imageLoad.Load(packImage, url, AssetCategories::ShopProducts, {}));
}

void PackInfoPopupView::RenderPlayers(const std::vector<PlayerCardPointer>& players)
{
    featuredPlayersView->Render(players, int(players.size()));
}

void PackInfoPopupPresenter::OnInitialize()
{
    PackInfoPopupView& view = GetView();
    view.SetPackName(Model().PackName);
    view.SetDescription({});
    view.SetPackImage(PackImage());
    view.RenderPlayers({});
}

void PackInfoPopupPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    whileOpen += GetView().closeButton->Clicked.Subscribe([this] { Hide(); });
    const ShopProductPointer& product = Model().Product;
    if (!product)
        return Forget(LoadAsync(UntilClosed()));
    GetView().SetDescription(product->Description);
    GetView().RenderPlayers(Players(product));
}

QString PackInfoPopupPresenter::PackImage() const
{
    // The nearest source wins: the model's product, then the cached inventory, then the shop. If
    // none knows the pack the address is empty.
    if (Model().Product)
        return Model().Product->ImageUrl;
    const PackInventory& owned = services.packs.GetCachedInventory();
    if (const auto pack = std::ranges::find(owned, Model().PackCode, &PackInventoryEntry::PackCode);
        pack != owned.end())
        return pack->ImageUrl;
    const ShopProductPointer product = services.shop.FindByCode(Model().PackCode);
    return product ? product->ImageUrl : QString();
}

Task<> PackInfoPopupPresenter::LoadAsync(CancellationToken token)
{
    const QString code = Model().PackCode;
    const Result<PackDetailResponse> reply = co_await services.packs.GetPackAsync(code, token);
    // Checked before the reply is looked at, so closing the popup neither raises an error message
    // nor touches the view.
    if (token.IsCancelled())
    {
        services.logger.Debug("[PackInfo] load canceled (code=" + code + ")");
        co_return;
    }
    if (!reply.IsSuccess())
    {
        services.logger.Error(
            QStringLiteral("[PackInfo] packs_get failed (code=%1, key=%2)").arg(code, reply.Error().Key));
        ShowError(services.toasts, reply.Error());
        Hide();
        co_return;
    }
    GetView().SetDescription(reply.Value().Description);
    // The reply dies with this coroutine. Its copy on the heap is what the card pointers hold on
    // to.
    GetView().RenderPlayers(Players(std::make_shared<const PackDetailResponse>(reply.Value())));
}
