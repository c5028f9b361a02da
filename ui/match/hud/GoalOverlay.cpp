#include "ui/match/hud/GoalOverlay.h"

#include "engine/log/EnumName.h"
#include "foundation/images/AssetCategories.h"
#include "services/cards/CardTiers.h"

void GoalOverlay::Show(const MatchPlayer* scorer, bool isPlayersGoal, const BannerAssetService& banners)
{
    const MatchPlayer nobody{.Name = UnknownScorer};
    const MatchPlayer& man = scorer ? *scorer : nobody;
    isPlayerTeam = isPlayersGoal;
    hasScorer = scorer != nullptr;
    Q_EMIT shown();
    scorerText->SetText(man.Name);
    ratingText->SetText(QString::number(man.Overall));
    captainBadge->SetActive(man.IsCaptain);
    const auto load = [this](ImageElement* image, const QString& url, const QString& category, const QString& sprite) {
        Forget(pictures.Load(image, url, category, sprite));
    };
    load(photoImage, man.PhotoUrl, AssetCategories::PlayerPhotos, defaultPhotoSprite);
    load(clubLogoImage, man.ClubLogoUrl, AssetCategories::ClubLogos, defaultClubLogoSprite);
    load(flagImage, man.FlagUrl, AssetCategories::CountryFlags, defaultFlagSprite);
    load(leagueLogoImage, man.LeagueLogoUrl, AssetCategories::LeagueLogos, defaultLeagueLogoSprite);
    const QString frame = scorer ? EnumName(CardTiers::Of(man.Overall)).toLower() : QStringLiteral("silver");
    banner->Render(man.BannerAssetId.value_or(0), &banners, false, false, defaultBannerSprite.arg(frame));
    if (!chips)
        chips.emplace(positionTemplate, 0, positionContainer);
    chips->Fill(man.PreferredPositions,
                [](SquadPositionElement& chip, PositionCode position) { chip.Setup(position, false); });
    root->SetActive(true);
}
