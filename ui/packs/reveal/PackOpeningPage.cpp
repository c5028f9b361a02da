/*
 * Connects the reveal page to its animator: the view fills the emblems and draws the background on
 * a worker, and the presenter hands the animator its services and prepares it for the model's
 * card.
 */
#include "ui/packs/reveal/PackOpeningPage.h"

#include "engine/elements/PicturePainter.h"
#include "engine/tasks/Background.h"

#include <QSvgRenderer>

const DeclaredScreen<PackOpeningPagePresenter> declared;

void PackOpeningPageView::OnCreated()
{
    PackRevealPageView::OnCreated();
    Forget(DrawBackgroundAsync());
}

Task<> PackOpeningPageView::DrawBackgroundAsync()
{
    // The path is copied into the work, so the worker thread does not touch the page.
    const QImage light = co_await RunInBackground([file = backgroundSprite] {
        QImage picture(450, 975, QImage::Format_ARGB32_Premultiplied); // Soft as it is, it needs no more.
        PicturePainter painter(picture);
        QSvgRenderer(file).render(&painter);
        return picture;
    });
    background->SetSoftImage(light);
}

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
    // Not null, so the base presenter marks a reveal as pending each time it initializes.
    return &Animator();
}
