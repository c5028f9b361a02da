/*
 * Fills a strip with player cards. The view hides itself without players, else it hands each
 * player to a pooled element, which loads the photo, writes name and rating, picks a banner and
 * lists the preferred positions. Both pools are made at the first use and only filled again after
 * that.
 */
#include "ui/common/FeaturedPlayersView.h"

#include "foundation/images/AssetCategories.h"
#include "services/cards/CardTiers.h"

void PlayerElement::Setup(const PlayerCardPointer& player)
{
    if (!player)
        return;
    Forget(photoLoad.LoadWhenSeen(playerImage, player->PhotoUrl, AssetCategories::PlayerPhotos, defaultPlayerSprite));
    nameTxt->SetText(player->DisplayName);
    ratingTxt->SetText(QString::number(player->BaseOverall));
    // A template may leave the banner out, so it is checked; tiers other than gold and silver get
    // bronze.
    if (bannerImage)
    {
        const CardTier tier = CardTiers::Of(player->BaseOverall);
        bannerImage->SetSource(tier == CardTier::Gold     ? goldBanner
                               : tier == CardTier::Silver ? silverBanner
                                                          : bronzeBanner);
    }
    if (!positions)
        positions.emplace(positionElement, 0, positionIconsContainer);
    positions->Fill(player->PreferredPositions(),
                    [](SquadPositionElement& chip, PositionCode position) { chip.Setup(position, false); });
}

void FeaturedPlayersView::Render(const std::vector<PlayerCardPointer>& players, int maxCount)
{
    SetActive(!players.empty());
    if (players.empty())
        return;
    if (!pool)
        pool.emplace(playerElement, 0, playersContainer);
    // `take` must not get a negative count, so -1 becomes 0 and draws no cards.
    pool->Fill(players | std::views::take(std::max(maxCount, 0)),
               [](PlayerElement& element, const PlayerCardPointer& player) { element.Setup(player); });
}
