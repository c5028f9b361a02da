/*
 * Puts the data of teams and matches into the rows of the league page. Standings mark the player's
 * team themselves, but a match does not, so UserIdentityOverride compares each side with the old
 * name and logo and swaps in the present ones. UpcomingGame::Bind asks it for both sides, and
 * PlayedGame::Bind adds the goals to that.
 */
#include "ui/league/overview/LeagueRows.h"

#include "foundation/images/AssetCategories.h"

bool UserIdentityOverride::Matches(const FixtureSide& side) const
{
    // An empty old name matches nothing, or a side without a name would pass for the player's. The
    // logo tells apart two clubs of the same name, but counts only if an old one is known.
    return !SnapshotName.isEmpty() && side.Name == SnapshotName &&
           (SnapshotLogoUrl.isEmpty() || side.LogoUrl == SnapshotLogoUrl);
}

QString UserIdentityOverride::NameFor(const FixtureSide& side) const
{
    return Matches(side) && !LiveName.isEmpty() ? LiveName : side.Name;
}

QString UserIdentityOverride::LogoUrlFor(const FixtureSide& side) const
{
    return HasLiveLogo(side) ? LiveLogoUrl : side.LogoUrl;
}

QString UserIdentityOverride::LogoCategoryFor(const FixtureSide& side) const
{
    // Rests on the same test as LogoUrlFor, so address and category always belong together.
    return HasLiveLogo(side) ? AssetCategories::Logos : AssetCategories::ClubLogos;
}

void RankElement::Bind(const RankedTeam& team)
{
    SetRank(team.Rank);
    Forget(logoLoad.Load(logo, team.LogoUrl, AssetCategories::ClubLogos, logoFallbackSprite));
    SetName(team.Name);
    playedTxt->SetText(QString::number(team.Played));
    // Goals for less goals against, so 12 and 15 give -3.
    goalDifferenceTxt->SetText(QString::number(team.Gf - team.Ga));
    pointsTxt->SetText(QString::number(team.Points));
    myRow->SetActive(team.IsUser());
}

void RankElement::SetRank(int rank)
{
    // Also called alone, on each update of the slide, as a row passes from place to place. Number
    // and background must therefore change together here.
    rankTxt->SetText(QString::number(rank));
    rankBackground->SetSource(rank == 1   ? goldSprite
                              : rank == 2 ? silverSprite
                              : rank == 3 ? bronzeSprite
                                          : defaultSprite);
}

void RankElement::SetLogoUrl(const QString& url)
{
    Forget(logoLoad.Load(logo, url, AssetCategories::Logos, logoFallbackSprite));
}

void UpcomingGame::Bind(const UserFixture& fixture, const UserIdentityOverride& identity)
{
    const auto load = [&](ImageLoadHandle& handle, ImageElement* logo, const FixtureSide& side) {
        Forget(handle.Load(logo, identity.LogoUrlFor(side), identity.LogoCategoryFor(side), logoFallbackSprite));
    };
    load(homeLoad, homeLogo, fixture.Home);
    load(awayLoad, awayLogo, fixture.Away);
    homeNameTxt->SetText(identity.NameFor(fixture.Home));
    awayNameTxt->SetText(identity.NameFor(fixture.Away));
}

void PlayedGame::Bind(const UserFixture& fixture, const UserIdentityOverride& identity)
{
    UpcomingGame::Bind(fixture, identity);
    // A side without goals on record gets an empty text, not a 0 that would read as a result.
    const auto result = [](const FixtureSide& side) { return side.Goals ? QString::number(*side.Goals) : QString(); };
    homeResultTxt->SetText(result(fixture.Home));
    awayResultTxt->SetText(result(fixture.Away));
}
