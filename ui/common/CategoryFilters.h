#pragma once

#include "engine/elements/ButtonElement.h"
#include "simulation/positions/PositionCode.h"

/// One line of the team to choose: goalkeepers, defenders, midfielders or strikers.
class CategoryButton : public ButtonElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(VisualElement, upgradeIcon)
    ELEMENT(VisualElement, notif)
    Q_PROPERTY(bool chosen READ IsChosen NOTIFY chosenChanged)
public:
    explicit CategoryButton(QQuickItem* parent = nullptr) : ButtonElement(parent) {}

    bool IsChosen() const { return isChosen; }
    void SetChosen(bool value);

Q_SIGNALS:
    void chosenChanged();

private:
    bool isChosen = false;
};

/// The four lines side by side; one is chosen and stands out. It does not filter anything itself.
class CategoryFilters : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(CategoryButton, goalkeeperButton)
    ELEMENT(CategoryButton, defenderButton)
    ELEMENT(CategoryButton, midfielderButton)
    ELEMENT(CategoryButton, strikerButton)
    Q_PROPERTY(double selectedHeight MEMBER selectedHeight)
    Q_PROPERTY(double normalHeight MEMBER normalHeight)
public:
    static constexpr PositionCategory All[]{PositionCategory::Striker, PositionCategory::Midfielder,
                                            PositionCategory::Defender, PositionCategory::Goalkeeper};

    explicit CategoryFilters(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    /// After the tapped button has become the chosen one.
    Event<PositionCategory> Selected;

    PositionCategory Chosen() const { return chosen; }
    void SetChosen(PositionCategory category);
    CategoryButton* Button(PositionCategory category) const;

protected:
    void OnCreated() override;

private:
    double selectedHeight = 186;
    double normalHeight = 150;
    PositionCategory chosen = PositionCategory::Striker;
    Subscriptions clicks;
};
