#pragma once

#include "foundation/screens/ViewBase.h"
#include "foundation/widgets/SnapScrollPager.h"
#include "ui/common/RetryOffer.h"
#include "ui/league/choice/LeagueElement.h"

/// Leagues as cards to leaf through. A tap on a card at the side only brings it to the middle.
class LeaguePageView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(SnapScrollPager, pager)
    ELEMENT(QQuickItem, listContent) // of the pager
    ELEMENT(QQmlComponent, cardTemplate)
    ELEMENT(ButtonElement, backButton)
    ELEMENT(TextElement, errorText)
    ELEMENT(RetryOffer, retry)
    Q_PROPERTY(double initialSlideSecondsPerStep MEMBER initialSlideSecondsPerStep)
    Q_PROPERTY(double initialSlideMinSeconds MEMBER initialSlideMinSeconds)
    Q_PROPERTY(double initialSlideMaxSeconds MEMBER initialSlideMaxSeconds)
public:
    static constexpr int PREWARM_COUNT = 8;
    using Leagues = std::vector<LeagueEligibility>;
    using OnSelect = std::function<void(const LeagueEligibility&)>;

    explicit LeaguePageView(QQuickItem* parent = nullptr) : ViewBase(parent) {}

    void SetArt(const LeagueElement::Art& value) { art.emplace(value); }
    /// Begins at the first card and slides on to the one that the player most likely wants.
    void RenderLeagues(const Leagues& leagues, int initialIndex, OnSelect onSelect,
                       LeagueElement::CanAfford canAffordEntryFee);
    /// Stays at the card that stands in the middle.
    void RefreshLeagues(const Leagues& leagues, OnSelect onSelect, LeagueElement::CanAfford canAffordEntryFee);
    void RefreshAffordability();
    void ShowError(const QString& message);
    void ClearError() { errorText->SetActive(false); }
    void ClearList();
    Task<> PrewarmAsync(int perFrame, CancellationToken token);

protected:
    void OnCreated() override;

private:
    void BindCards(const Leagues& shown, OnSelect select, const LeagueElement::CanAfford& canAffordEntryFee);
    static std::map<QString, QString> BuildIconMap(const Leagues& leagues);
    void ApplySelection(int index, bool animate);
    void ApplyIconBlend(double fractionalIndex);
    void HandleCardClicked(int index);
    void HandleSelectClicked(int index);
    double ResolveInitialSlideDuration(int distance) const;

    double initialSlideSecondsPerStep = 0.18;
    double initialSlideMinSeconds = 0.25;
    double initialSlideMaxSeconds = 0.9;
    std::optional<LeagueElement::Art> art;
    std::optional<Pool<LeagueElement>> pool;
    std::vector<LeagueElement*> elements; // as they are shown
    Leagues leagues;
    OnSelect onSelect;
    Subscriptions pagerEvents;
};
