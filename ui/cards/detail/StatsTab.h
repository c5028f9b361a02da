/*
 * Declares the tab with a man's record and armband, as a view that only draws what it is given and
 * a presenter that reads the card's model. The presenter overrides Bind but not Activate, so the
 * content is drawn once per showing and choosing the tab merely reveals it.
 */
#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/TextElement.h"
#include "foundation/pool/Pool.h"
#include "ui/cards/detail/PlayerCardDetailTab.h"
#include "ui/common/SquadPositionElement.h"

/// His record, his age and positions, and the armband.
class PlayerCardDetailStatsTabView : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(VisualElement, outfieldGroup)
    ELEMENT(TextElement, matchesPlayedText)
    ELEMENT(TextElement, goalsText)
    ELEMENT(TextElement, assistsText)
    ELEMENT(TextElement, shotsOnTargetText)
    ELEMENT(TextElement, manOfTheMatchText)
    ELEMENT(VisualElement, goalkeeperGroup)
    ELEMENT(TextElement, savesText)
    ELEMENT(TextElement, goalkeeperManOfTheMatchText)
    ELEMENT(TextElement, goalkeeperMatchesPlayedText)
    ELEMENT(TextElement, ageText)
    ELEMENT(QQmlComponent, positionTemplate)
    ELEMENT(QQuickItem, positionsContainer)
    ELEMENT(VisualElement, captainIndicator)
    ELEMENT(VisualElement, selectCaptain)
    ELEMENT(ButtonElement, captainButton)
    Q_PROPERTY(bool starts READ Starts NOTIFY startsChanged)
public:
    explicit PlayerCardDetailStatsTabView(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    Event<> CaptainButtonClicked;

    // Stats may be missing, in which case neither group of numbers is shown.
    void RenderStats(const std::optional<PlayerStats>& stats, bool isGoalkeeper);
    void RenderMan(std::optional<int> age, const std::vector<PositionCode>& preferred);
    /// Not everywhere is there somebody to give him the armband.
    void SetCaptainState(bool isCaptain, bool isInXI, bool canBeChosen);

Q_SIGNALS:
    void startsChanged();
    /// The armband is handed to him.
    void armbandGiven();

protected:
    void OnCreated() override;

private:
    // Whether he is in the starting eleven, for the template; it changes only through
    // SetCaptainState.
    bool Starts() const { return isStarting; }

    bool isStarting = false;
    // Made on first use, when the template and container are there, and then kept for later cards.
    std::optional<Pool<SquadPositionElement>> positions;
    Subscription click;
};

class PlayerCardDetailStatsTabPresenter : public PlayerCardDetailTabPresenterBase
{
public:
    PlayerCardDetailStatsTabPresenter(PresenterBase& popup, PlayerCardDetailStatsTabView& view);

    PlayerCardDetailTab Tab() const override { return PlayerCardDetailTab::Info; }
    void Bind(PopupPointer value) override;

private:
    void RenderCaptaincy();
    // Runs on after the tab or popup is left: the answer still reaches the card, only the drawing
    // is dropped once the showing is over.
    Task<> MakeCaptainAsync();

    // The same object that the base holds as its panel, here with its full type. It is not owned
    // and has to outlive the presenter.
    PlayerCardDetailStatsTabView& view;
    Subscription click;
};
