/*
 * Paints a card's banner, gem outline, shadow and injury marks. Render looks up the asset, keeps a
 * copy and starts the image loads, while an unknown id leads to the fallback sprite or a warning.
 * SetProgressionState later redoes the outline from that copy, without the service. Each image has
 * its own load handle, so one can be cancelled without touching the others.
 */
#include "ui/common/BannerAssetView.h"

#include "foundation/images/AssetCategories.h"
#include "foundation/logging/EngineRestLogger.h"

void BannerAssetView::Render(int bannerAssetId, const BannerAssetService* service, bool isSeverelyInjured,
                             bool canUpgrade, const QString& fallbackSprite)
{
    EngineRestLogger logger(LogLevel::Info); // A template makes this view, so nobody can hand it one.
    if (!service)
        return logger.Error(QStringLiteral("BannerAssetView has no banner asset service: pass one to Render."));
    const BannerAssetModel* asset = service->GetById(bannerAssetId);
    if (!asset && !fallbackSprite.isEmpty())
        return ShowFallback(fallbackSprite);
    if (!asset)
        return logger.Warn(QStringLiteral("BannerAssetView: banner asset %1 not found.").arg(bannerAssetId));
    // Must be set before RenderGemOutline, which reads the outline's address from it.
    rendered = *asset;
    Load(bannerLoad, bannerImage, size == Large ? asset->LargeBannerUrl : asset->SmallBannerUrl);
    RenderGemOutline(canUpgrade);
    Load(shadowLoad, shadowImage, size == Large ? asset->LargeShadowUrl : asset->SmallShadowUrl);
    SetSevereInjury(isSeverelyInjured);
}

void BannerAssetView::SetSevereInjury(bool isSeverelyInjured)
{
    for (VisualElement* indicator : severeInjuryIndicators)
        indicator->SetActive(isSeverelyInjured);
}

void BannerAssetView::SetProgressionState(bool canUpgrade)
{
    // Before an asset was rendered there is no outline to choose.
    if (rendered)
        RenderGemOutline(canUpgrade);
}

void BannerAssetView::Load(ImageLoadHandle& handle, ImageElement* image, const QString& address)
{
    // The gem outline and the shadow are optional in a template, so the image may be null.
    if (image && !address.isEmpty())
        Forget(handle.Load(image, address, AssetCategories::Banners, {}));
}

void BannerAssetView::HideImage(ImageLoadHandle& handle, ImageElement* image)
{
    handle.Cancel();
    if (image)
        image->SetActive(false);
}

void BannerAssetView::RenderGemOutline(bool canUpgrade)
{
    SetPulse(canUpgrade);
    // Hides the outline only if it is the upgrade sprite. The card's own outline, if it has an
    // address, is loaded next.
    if (!canUpgrade && gemOutlineImage && gemOutlineImage->Source() == upgradeShadow)
        gemOutlineImage->SetActive(false); // A card without an outline of its own has none again.
    if (!canUpgrade)
        return Load(gemOutlineLoad, gemOutlineImage,
                    size == Large ? rendered->LargeGemOutlineUrl : rendered->SmallGemOutlineUrl);
    // A load still under way could otherwise put the card's own outline over the upgrade sprite.
    gemOutlineLoad.Cancel();
    if (gemOutlineImage)
        TextureDownloaderExtensions::ApplyFallback(gemOutlineImage, upgradeShadow);
}

void BannerAssetView::SetPulse(bool isActive)
{
    if (!gemOutlineImage)
        return;
    // Read once, before the first pulse. Read again in mid-pulse, a scale of 1 could become 1.025
    // and its next peak about 1.051.
    if (!gemBaseScale)
        gemBaseScale = gemOutlineImage->scale();
    pulse.Kill();
    // A killed pulse can stop at any size, so the scale goes back to its base first.
    gemOutlineImage->setScale(*gemBaseScale);
    if (isActive)
        pulse = Tween::Scale(gemOutlineImage, *gemBaseScale * gemPulseScale, gemPulseDuration)
                    .SetEase(QEasingCurve::InOutSine)
                    .SetLoops(0, LoopKind::BackAndForth)
                    .SetLink(this);
}

void BannerAssetView::ShowFallback(const QString& sprite)
{
    // Cancelled first, so that a late banner does not replace the fallback.
    bannerLoad.Cancel();
    TextureDownloaderExtensions::ApplyFallback(bannerImage, sprite);
    SetPulse(false);
    HideImage(gemOutlineLoad, gemOutlineImage);
    HideImage(shadowLoad, shadowImage);
    SetSevereInjury(false);
}
