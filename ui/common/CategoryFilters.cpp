/*
 * Keeps one category button chosen and taller than the rest. A tap goes through SetChosen, which
 * updates the buttons and starts their height tweens, and only then is Selected raised, so a
 * listener that asks Chosen gets the new category.
 */
#include "ui/common/CategoryFilters.h"

#include "engine/motion/Tween.h"

namespace {
constexpr double growDuration = 0.18;
}

void CategoryButton::SetChosen(bool value)
{
    // Choosing the same state again sends no signal, so QML bindings are not run for nothing.
    if (isChosen == value)
        return;
    isChosen = value;
    Q_EMIT chosenChanged();
}

void CategoryFilters::OnCreated()
{
    for (const PositionCategory category : All)
    {
        CategoryButton* button = Button(category);
        button->upgradeIcon->SetActive(false);
        button->notif->SetActive(false);
        clicks += button->Clicked.Subscribe([this, category] {
            SetChosen(category);
            Selected.Raise(category);
        });
    }
    // Paints the initial choice, which no tap has made.
    SetChosen(chosen);
}

CategoryButton* CategoryFilters::Button(PositionCategory category) const
{
    switch (category)
    {
    case PositionCategory::Goalkeeper:
        return goalkeeperButton;
    case PositionCategory::Defender:
        return defenderButton;
    case PositionCategory::Midfielder:
        return midfielderButton;
    case PositionCategory::Striker:
        // Leaves the switch for the return below it, which gives the function a result on every
        // path.
        break;
    }
    return strikerButton;
}

void CategoryFilters::SetChosen(PositionCategory category)
{
    chosen = category;
    for (const PositionCategory one : All)
    {
        CategoryButton* button = Button(one);
        button->SetChosen(one == category);
        // Ends a tween still running on this button; two would both write its height.
        Tween::KillAllOf(button);
        // Starts from the present height, so a change in mid-growth does not jump. With the
        // defaults a chosen button goes from 150 to 186, and OutBack carries it a little past that
        // before it settles.
        Tween::Float(button->height(), one == category ? selectedHeight : normalHeight, growDuration,
                     [button](double height) { button->setHeight(height); })
            .SetEase(Ease::OutBack())
            .SetTarget(button)
            .SetLink(button);
    }
}
