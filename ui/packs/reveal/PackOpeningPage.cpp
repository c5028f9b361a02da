#include "ui/packs/reveal/PackOpeningPage.h"

const DeclaredScreen<PackOpeningPagePresenter> declared;

void PackOpeningPageView::RenderEmblems(const PlayerCardModel& card)
{
    for (ImageElement* flag : {topNationalImage, blackNationalImage})
        SetFlag(flag, card.FlagUrl);
    SetLeagueLogo(topLeagueImage, card.LeagueWhiteLogoUrl);
    SetLeagueLogo(blackLeagueImage, card.LeagueCardLogoUrl());
    for (ImageElement* club : {topClubImage, blackClubImage})
        SetClubLogo(club, card.ClubLogoUrl);
}

void PackOpeningPagePresenter::OnCreated()
{
    Animator().Inject(services.audio, services.sounds, services.logger);
}

IPackShow* PackOpeningPagePresenter::PrepareShow()
{
    Animator().Prepare(Model().BannerAssetId, Model().IsDuplicate);
    return &Animator();
}
