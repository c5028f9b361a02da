/*
 * Draws a card's photo and frame, comparing the new model with the one drawn last to leave alone
 * what is unchanged. While the banner asset is unknown, a plain frame picked by the overall is
 * rendered again with each call.
 */
#include "ui/common/squad/CardPicture.h"

#include "engine/log/EnumName.h"
#include "foundation/images/AssetCategories.h"
#include "services/cards/CardTiers.h"

void CardPicture::Render(const CardPictureModel& model, const BannerAssetService& banners, ImageElement* photo,
                         BannerAssetView* frame)
{
    if (!shown || shown->PhotoUrl != model.PhotoUrl)
        Forget(
            photoLoad.Load(photo, model.PhotoUrl, AssetCategories::PlayerPhotos, QStringLiteral(":/cards/player.svg")));
    const bool isKnown = model.BannerAssetId && banners.GetById(*model.BannerAssetId);
    // `isWhole` becomes true only after a first Render, so `shown` can be read here without
    // another check.
    if (isWhole && isKnown && shown->BannerAssetId == model.BannerAssetId)
    {
        if (shown->CanUpgrade != model.CanUpgrade)
            frame->SetProgressionState(model.CanUpgrade);
    }
    else
    {
        // A plain frame, or the one would stay that this card wore before.
        const QString tier = EnumName(CardTiers::Of(model.BaseOverall)).toLower();
        frame->Render(model.BannerAssetId.value_or(0), &banners, model.IsBlocked, model.CanUpgrade,
                      isKnown ? QString() : QStringLiteral(":/cards/%1.svg").arg(tier));
    }
    // Needed on both paths, as the short one above does not hand on IsBlocked.
    frame->SetSevereInjury(model.IsBlocked);
    shown = model;
    isWhole = isKnown || !model.BannerAssetId;
}
