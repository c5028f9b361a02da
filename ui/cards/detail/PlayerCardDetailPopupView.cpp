/*
 * Draws the head of the card popup: name, rating, picture, emblems and position chips, with a
 * warning for a man out of position. RenderHeader sets the rating and its resting colour at once,
 * while RaiseRating later animates from the number on screen to a new one and returns to that
 * colour. Both kill the running animation first, since they write to the same text.
 */
#include "ui/cards/detail/PlayerCardDetailPopupView.h"

#include "foundation/images/AssetCategories.h"

void PlayerCardDetailPopupView::OnCreated()
{
    // Two buttons, one event: whoever listens need not know which was pressed.
    for (ButtonElement* way : {closeButton, backButton})
        clicks += way->Clicked.Subscribe([this] { CloseClicked.Raise(); });
    clicks += tabBar->TabSelected.Subscribe([this](PlayerCardDetailTab tab) { TabClicked.Raise(tab); });
    warningText->SetText(QStringLiteral("بازیکن در پست اصلی خودش نیست"));
}

void PlayerCardDetailPopupView::RenderHeader(const PlayerCardModel& card, bool isOutOfPosition, bool isBlocked,
                                             int overall, const BannerAssetService& banners)
{
    nameText->SetText(card.DisplayName);
    // Remembered beyond this call, because RaiseRating has to fade back to this card's own colour.
    restingColor = isOutOfPosition ? penalisedColor : ratingColor;
    // The view is reused, and a count left over from the last card would overwrite the rating set
    // below.
    ratingRise.Kill();
    ratingText->SetText(QString::number(overall));
    ratingText->SetColor(restingColor);
    picture.Render({card.PhotoUrl, card.BannerAssetId, card.BaseOverall, isBlocked, false}, banners, playerImage,
                   bannerAssetView);
    Forget(emblems.Load(flagImage, card.FlagUrl, AssetCategories::CountryFlags, defaultFlag));
    Forget(emblems.Load(clubLogoImage, card.ClubLogoUrl, AssetCategories::ClubLogos, defaultClubLogo));
    Forget(emblems.Load(leagueLogoImage, card.LeagueSmallLogoUrl, AssetCategories::LeagueLogos, defaultLeagueLogo));
    // The pool is built at the first header and filled again for each later card.
    if (!positions)
        positions.emplace(positionTemplate, 0, positionsContainer);
    positions->Fill(card.PreferredPositions(),
                    [&](SquadPositionElement& chip, PositionCode position) { chip.Setup(position, isOutOfPosition); });
}

void PlayerCardDetailPopupView::SetOutOfPositionWarning(bool isShown, int penaltyPoints)
{
    outOfPositionWarning->SetActive(isShown);
    penaltyText->SetText(QStringLiteral("( کاهش %1 قدرت )").arg(penaltyPoints));
}

void PlayerCardDetailPopupView::RaiseRating(int overall)
{
    constexpr double seconds = 0.4;
    // The start is read back from the text, so the rating text must hold a plain number. If an
    // earlier rise was cut short, the new one goes on from the number then visible.
    const int before = ratingText->Text().toInt();
    ratingRise.Kill();
    if (before == overall)
        return;
    ratingText->SetColor(risenColor);
    // The two steps follow each other: from 80 to 82 the number counts for 0.4 seconds in the
    // risen colour, then the colour takes another 0.4 to settle, 0.8 in all.
    ratingRise = Sequence();
    ratingRise
        .Append(
            Tween::Integer(before, overall, seconds, [this](int now) { ratingText->SetText(QString::number(now)); }))
        .Append(Tween::Color(ratingText, restingColor, seconds))
        .SetLink(this);
}
