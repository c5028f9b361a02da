#pragma once

#include "foundation/images/ImageLoadHandle.h"
#include "ui/common/BannerAssetView.h"

/// What a card is a picture of.
struct CardPictureModel
{
    QString PhotoUrl;
    std::optional<int> BannerAssetId;
    int BaseOverall = 0; // chooses a plain frame while the server's is not there
    bool IsBlocked = false;
    bool CanUpgrade = false;
};

/// The player in his frame. A picture is off while it loads, so what is there already is left alone: cards are drawn
/// again with every change of the squad.
class CardPicture
{
public:
    void Render(const CardPictureModel& model, const BannerAssetService& banners, ImageElement* photo,
                BannerAssetView* frame);
    /// Whether the server's frame has come, or will not.
    bool IsWhole() const { return isWhole; }

private:
    std::optional<CardPictureModel> shown;
    bool isWhole = false;
    ImageLoadHandle photoLoad;
};
