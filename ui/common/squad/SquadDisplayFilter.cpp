/*
 * Taps only raise ModeSelected; the shown mode changes in SetActiveMode, and the upgrade hint is
 * worked out anew after each input, staying hidden outside Energy mode.
 */
#include "ui/common/squad/SquadDisplayFilter.h"

void SquadDisplayFilter::OnCreated()
{
    clicks += statusButton->Clicked.Subscribe([this] { ModeSelected.Raise(SquadCardDisplayMode::Energy); });
    clicks += levelButton->Clicked.Subscribe([this] { ModeSelected.Raise(SquadCardDisplayMode::Level); });
    RefreshLevelUpgradeHint();
}

void SquadDisplayFilter::SetActiveMode(SquadCardDisplayMode value)
{
    mode = value;
    Q_EMIT modeChanged();
    RefreshLevelUpgradeHint();
}

void SquadDisplayFilter::SetHasUpgradable(bool value)
{
    hasUpgradable = value;
    RefreshLevelUpgradeHint();
}
