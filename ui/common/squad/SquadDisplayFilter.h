#pragma once

#include "ui/common/squad/SquadPlayerElement.h"

/// Chooses what the cards of a squad show: how the players are, or their levels. Its owner answers a tap.
class SquadDisplayFilter : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, statusButton)
    ELEMENT(ButtonElement, levelButton)
    ELEMENT(VisualElement, levelUpgradeHint)
    Q_PROPERTY(bool showsLevels READ ShowsLevels NOTIFY modeChanged)
public:
    explicit SquadDisplayFilter(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    Event<SquadCardDisplayMode> ModeSelected;

    void SetActiveMode(SquadCardDisplayMode value);
    /// Some card is ready for its next level: worth a look at the levels.
    void SetHasUpgradable(bool value);

Q_SIGNALS:
    void modeChanged();

protected:
    void OnCreated() override;

private:
    bool ShowsLevels() const { return mode != SquadCardDisplayMode::Energy; }
    void RefreshLevelUpgradeHint() { levelUpgradeHint->SetActive(hasUpgradable && !ShowsLevels()); }

    SquadCardDisplayMode mode = SquadCardDisplayMode::Energy;
    bool hasUpgradable = false;
    Subscriptions clicks;
};
