/*
 * Fills the trophy row: Render hands each trophy to a pooled AwardElement, whose Setup shows a won
 * one in full with its count and dims the others.
 */
#include "ui/club/parts/TrophyGalleryRow.h"

#include "foundation/images/AssetCategories.h"

void AwardElement::Setup(const LeagueTrophyModel& trophy)
{
    const bool isOwned = trophy.Count >= 1;
    icon->setOpacity(isOwned ? 1 : dimmedAlpha);
    countBadge->SetActive(isOwned);
    countText->SetText(COUNT_FORMAT.arg(trophy.Count));
    Forget(iconLoad.Load(icon, trophy.IconUrl, AssetCategories::LeagueLogos, defaultTrophySprite));
}

void TrophyGalleryRow::Render(const std::vector<LeagueTrophyModel>& trophies)
{
    // Built at the first Render, when the template's properties are set.
    if (!pool)
        pool.emplace(slotTemplate, 0, slotContainer);
    pool->Fill(trophies, [](AwardElement& award, const LeagueTrophyModel& trophy) { award.Setup(trophy); });
    // New contents start at the beginning, not where the last ones were scrolled to.
    scrollArea->SetPosition({0, 0});
}
