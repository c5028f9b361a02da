/*
 * Answers at once with a fixed list of three banners, using the same pictures for the small and
 * the large size.
 */
#pragma once

#include "services/cards/BannerAssets.h"

/// Frames 1 to 3: bronze, silver, gold.
class TierBanners : public IBannerAssetApi
{
public:
    Task<Result<std::vector<BannerAssetModel>>> GetBannerAssets(CancellationToken) override
    {
        std::vector<BannerAssetModel> all;
        for (const char* tier : {"bronze", "silver", "gold"})
        {
            BannerAssetModel one;
            // The size is read before the banner is added, so ids run from 1; CardStage picks a
            // banner by adding 1 to the card's tier.
            one.Id = int(all.size()) + 1;
            one.SmallBannerUrl = one.LargeBannerUrl = QStringLiteral(":/cards/%1.svg").arg(tier);
            one.SmallGemOutlineUrl = one.LargeGemOutlineUrl = QStringLiteral(":/cards/%1-outline.svg").arg(tier);
            one.SmallShadowUrl = one.LargeShadowUrl = QStringLiteral(":/cards/shadow.svg");
            all.push_back(one);
        }
        return Done(Result<std::vector<BannerAssetModel>>::Ok(all));
    }
};
