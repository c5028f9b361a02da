/*
 * Turns the model of an opened pack into what the walkout page shows. The presenter gives the
 * director its services in OnCreated; PrepareShow then fills the view, picks the light tier,
 * prepares the director and returns it as the show to play. The emblems come separately, from the
 * card, through RenderEmblems.
 */
#include "ui/packs/walkout/PackWalkoutPage.h"

#include "foundation/images/AssetCategories.h"
#include "ui/packs/reveal/PackOpeningAnimator.h"

const DeclaredScreen<PackWalkoutPagePresenter> declared;

namespace {
// Without a banner id, or with one that is neither silver nor bronze, the lights are gold.
WalkoutColors::Tier TierOf(std::optional<int> bannerAssetId)
{
    switch (bannerAssetId.value_or(PackOpeningAnimator::GOLD_BANNER_ASSET_ID))
    {
    case PackOpeningAnimator::SILVER_BANNER_ASSET_ID:
        return WalkoutColors::Tier::Silver;
    case PackOpeningAnimator::BRONZE_BANNER_ASSET_ID:
        return WalkoutColors::Tier::Bronze;
    default:
        return WalkoutColors::Tier::Gold;
    }
}
}

void PackWalkoutPageView::SetPack(const QString& url)
{
    SetImage(packImage, url, AssetCategories::ShopProducts, defaultPackSprite);
}

void PackWalkoutPageView::RenderEmblems(const PlayerCardModel& card)
{
    // Without a picture of its own an emblem has no beat, so nothing takes its place above the card.
    SetImage(bigFlagImage, card.FlagUrl, AssetCategories::CountryFlags, {});
    // An empty LeagueLogoUrl alone does not leave this place bare: the league logo of the card
    // steps in.
    SetImage(topLeagueImage, card.LeagueLogoUrl.isEmpty() ? card.LeagueCardLogoUrl() : card.LeagueLogoUrl,
             AssetCategories::LeagueLogos, {});
    SetImage(topClubImage, card.ClubLogoUrl, AssetCategories::ClubLogos, {});
    for (ImageElement* flag : {rowFlagImage, barFlagImage})
        SetFlag(flag, card.FlagUrl);
    for (ImageElement* league : {rowLeagueImage, barLeagueImage})
        SetLeagueLogo(league, card.LeagueCardLogoUrl());
    for (ImageElement* club : {rowClubImage, barClubImage})
        SetClubLogo(club, card.ClubLogoUrl);
}

void PackWalkoutPagePresenter::OnCreated()
{
    Page().director->Inject(services.logger, services.audio, services.sounds);
}

IPackShow* PackWalkoutPagePresenter::PrepareShow()
{
    // Throws std::bad_cast when the page holds another kind of model.
    const auto& model = dynamic_cast<const PackWalkoutPageDataModel&>(Model());
    Page().SetPack(model.PackImageUrl);
    Page().lights->SetTier(TierOf(model.BannerAssetId));
    Page().director->Prepare(model.IsDuplicate);
    return Page().director;
}
