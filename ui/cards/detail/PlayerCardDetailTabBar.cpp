/*
 * Turns clicks on the strip's entries into one event that names the tab, and passes the chosen
 * state and badges back to the matching entries. The bar does not mark a clicked entry itself;
 * that waits for SetActiveTab.
 */
#include "ui/cards/detail/PlayerCardDetailTabBar.h"

void PlayerCardDetailTabEntry::SetChosen(bool value)
{
    isChosen = value;
    Q_EMIT chosenChanged();
}

void PlayerCardDetailTabEntry::SetBadge(bool isShown)
{
    // The badge is optional in the template; an entry without one ignores the call.
    if (badgeIcon)
        badgeIcon->SetActive(isShown);
}

void PlayerCardDetailTabBar::OnCreated()
{
    entries = findChildren<PlayerCardDetailTabEntry*>();
    for (PlayerCardDetailTabEntry* entry : entries)
        clicks += entry->button->Clicked.Subscribe([this, entry] { TabSelected.Raise(entry->Tab()); });
}

void PlayerCardDetailTabBar::SetActiveTab(PlayerCardDetailTab tab)
{
    for (PlayerCardDetailTabEntry* entry : entries)
        entry->SetChosen(entry->Tab() == tab);
}

void PlayerCardDetailTabBar::SetBadge(PlayerCardDetailTab tab, bool isShown)
{
    // Stops at the first entry for the tab. If the strip has none, nothing happens.
    for (PlayerCardDetailTabEntry* entry : entries)
        if (entry->Tab() == tab)
            return entry->SetBadge(isShown);
}
