#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/TextElement.h"
#include "foundation/pool/Pool.h"
#include "simulation/positions/PositionCode.h"

/// Chooses one position.
class PositionFilterChip : public ButtonElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, label)
    ELEMENT(VisualElement, selectedHighlight)
public:
    explicit PositionFilterChip(QQuickItem* parent = nullptr) : ButtonElement(parent) {}

    void Setup(PositionCode payload, std::function<void(PositionCode)> onSelected);
    void SetSelected(bool value);

private:
    Subscription click;
};

/// A row of positions behind a button. One of them may be chosen, and tapped again it is not any more.
class PositionFilters : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, showButton)
    ELEMENT(ButtonElement, hideButton)
    ELEMENT(VisualElement, panel)
    ELEMENT(QQmlComponent, chipTemplate)
    ELEMENT(QQuickItem, chipContainer)
public:
    /// Goalkeepers have no chip: their line is one position.
    static constexpr PositionCode ChipOrder[]{PositionCode::LB, PositionCode::CB, PositionCode::RB, PositionCode::CM,
                                              PositionCode::RM, PositionCode::LM, PositionCode::ST};

    explicit PositionFilters(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    Event<std::optional<PositionCode>> Selected;

    void BuildChips();
    void SetSelected(std::optional<PositionCode> code);
    const std::vector<PositionFilterChip*>& Chips() const { return chips; } // in `ChipOrder`

protected:
    void OnCreated() override;

private:
    std::optional<PositionCode> selected;
    std::vector<PositionFilterChip*> chips;
    std::optional<Pool<PositionFilterChip>> pool;
    Subscriptions links;
};
