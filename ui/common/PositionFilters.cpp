/*
 * Shows a panel of position chips of which at most one is lit. BuildChips makes them once, in
 * `ChipOrder`; a tap on a chip goes through SetSelected, which lights the right one, and then
 * raises `Selected` with the outcome.
 */
#include "ui/common/PositionFilters.h"

#include "engine/log/EnumName.h"

void PositionFilterChip::Setup(PositionCode payload, std::function<void(PositionCode)> onSelected)
{
    label->SetText(EnumName(payload));
    click = Clicked.Subscribe([payload, onSelected = std::move(onSelected)] { onSelected(payload); });
    SetSelected(false);
}

void PositionFilterChip::SetSelected(bool value)
{
    selectedHighlight->SetActive(value);
    label->SetColor(value ? Qt::black : Qt::white);
}

void PositionFilters::OnCreated()
{
    links += showButton->Clicked.Subscribe([this] { panel->SetActive(true); });
    links += hideButton->Clicked.Subscribe([this] { panel->SetActive(false); });
    panel->SetActive(false);
}

void PositionFilters::BuildChips()
{
    if (pool)
        return;
    pool.emplace(chipTemplate, 0, chipContainer);
    for (const PositionCode code : ChipOrder)
        if (PositionFilterChip* chip = pool->RequestActive())
        {
            chip->Setup(code, [this](PositionCode clicked) {
                // With ST chosen, a tap on ST gives nothing and a tap on CB gives CB.
                SetSelected(selected == clicked ? std::nullopt : std::optional(clicked));
                Selected.Raise(selected);
            });
            chips.push_back(chip);
        }
}

void PositionFilters::SetSelected(std::optional<PositionCode> code)
{
    // Raises no event, so an owner can set the choice from outside without hearing it back.
    selected = code;
    for (std::size_t i = 0; i < chips.size(); ++i)
        chips[i]->SetSelected(ChipOrder[i] == code);
}
