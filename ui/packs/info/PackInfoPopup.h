#pragma once

#include "doors/PackPages.h"
#include "engine/elements/ButtonElement.h"
#include "foundation/popups/toast/IToastService.h"
#include "foundation/screens/PopupViewBase.h"
#include "services/shop/ShopService.h"
#include "ui/common/FeaturedPlayersView.h"

class PackInfoPopupView : public PopupViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, packNameTxt)
    ELEMENT(TextElement, descriptionTxt)
    ELEMENT(ImageElement, packImage)
    ELEMENT(ButtonElement, closeButton)
    ELEMENT(FeaturedPlayersView, featuredPlayersView)
public:
    void SetPackName(const QString& name) { packNameTxt->SetText(name); }
    void SetDescription(const QString& text) { descriptionTxt->SetText(text); }
    void SetPackImage(const QString& url);
    /// All of them; without any their place is gone.
    void RenderPlayers(const std::vector<PlayerCardPointer>& players);

private:
    ImageLoadHandle imageLoad;
};

/// Tells what may be in a pack. Of one that is not on the shelf only the server knows it.
class PackInfoPopupPresenter : public Presenter<PackInfoPopupView, PackInfoPopupDataModel>
{
public:
    struct Services
    {
        PacksService& packs;
        ShopService& shop;
        IToastService& toasts;
        IRestLogger& logger;
    };
    explicit PackInfoPopupPresenter(Services services) : services(services) {}

protected:
    void OnInitialize() override;
    void OnOpen() override;

private:
    QString PackImage() const;
    Task<> LoadAsync(CancellationToken token);

    Services services;
};
