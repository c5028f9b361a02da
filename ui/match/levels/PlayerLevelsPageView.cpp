/*
 * Puts the cards of the pitch and the bench on the page and plays staggered animations over them.
 * Render fills two pools and lists the cards in placed; changing the mode, finding a card and
 * revealing badges work from that list, so the animations need a Render before them.
 * PlayBadgeReveals takes its start from the time PlayGains leaves behind.
 */
#include "ui/match/levels/PlayerLevelsPageView.h"

namespace {
constexpr double gainStartDelay = 0.35;
constexpr double gainStagger = 0.05;
constexpr double badgeRevealGap = 0.15;
constexpr double badgeRevealStagger = 0.12;
constexpr double energyLossStartDelay = 0.2;
constexpr double energyLossStagger = 0.05;
}

void PlayerLevelsPageView::OnCreated()
{
    clicks = continueButton->Clicked.Subscribe([this] { ContinueClicked.Raise(); });
    benchSection->SetActive(false);
}

void PlayerLevelsPageView::geometryChange(const QRectF& now, const QRectF& before)
{
    ViewBase::geometryChange(now, before);
    // benchScale is worked out from the width, so a resize has to announce it.
    Q_EMIT benchChanged();
}

void PlayerLevelsPageView::SetDisplayMode(SquadCardDisplayMode mode)
{
    // Kept, so that cards placed by a later Render get the mode too.
    displayMode = mode;
    titleText->SetText(mode == SquadCardDisplayMode::Energy ? ENERGY_TITLE : LEVEL_TITLE);
    for (SquadPlayerElement* card : placed)
        card->SetDisplayMode(mode);
}

void PlayerLevelsPageView::Render(const std::vector<SquadPlayerModel>& pitch,
                                  const std::vector<SquadPlayerModel>& substitutes, const BannerAssetService& banners)
{
    if (!pitchCards)
    {
        pitchCards.emplace(pitchCardTemplate, 0, pitchContainer);
        benchCards.emplace(benchCardTemplate, 0, benchContainer);
    }
    // The list is rebuilt in the order of filling, pitch before bench, and the badge reveals
    // follow that order.
    placed.clear();
    pitchCards->Fill(
        pitch, [&](SquadPlayerElement& card, const SquadPlayerModel& model) { Place(&card, model, banners, true); });
    benchSection->SetActive(!substitutes.empty());
    benchCount = int(substitutes.size());
    Q_EMIT benchCountChanged();
    Q_EMIT benchChanged();
    benchCards->Fill(substitutes, [&](SquadPlayerElement& card, const SquadPlayerModel& model) {
        Place(&card, model, banners, false);
    });
}

void PlayerLevelsPageView::Place(SquadPlayerElement* card, const SquadPlayerModel& model,
                                 const BannerAssetService& banners, bool isPitchCard)
{
    card->Setup(model, banners, isPitchCard);
    card->SetDisplayMode(displayMode);
    card->SetInjuryPulse(true);
    card->HidePositionMarker();
    placed.push_back(card);
}

double PlayerLevelsPageView::BenchScale() const
{
    // With no cards the sum below would come to 0 - 30, and the scale would turn negative.
    if (benchCount == 0)
        return 1;
    // With the default sizes seven cards need 7 * 318 + 6 * 30 = 2406; a width of 1920 leaves
    // 1840, so the scale is about 0.76. Five cards need 1710 and stay at 1.
    const double needed = benchCount * benchCardWidth + (benchCount - 1) * benchSpacing;
    return std::min(1.0, (width() - 2 * benchSideMargin) / needed);
}

SquadPlayerElement* PlayerLevelsPageView::CardOf(int cardId) const
{
    const auto card = std::ranges::find(placed, cardId, &SquadPlayerElement::CardId);
    return card == placed.end() ? nullptr : *card;
}

void PlayerLevelsPageView::PlayGains(const std::vector<int>& cardOrder, const std::map<int, double>& preMatchFillByCard)
{
    gainsEndTime = 0;
    for (double at = gainStartDelay; const int cardId : cardOrder)
    {
        SquadPlayerElement* const card = CardOf(cardId);
        const auto fill = preMatchFillByCard.find(cardId);
        // A skipped card uses up no slot, so the next ring follows without a gap.
        if (!card || fill == preMatchFillByCard.end())
            continue;
        card->PlayLevelGain(fill->second, at);
        // Ends up as the finish of the last ring started. Starts run 0.35, 0.40, 0.45; if the
        // third lasts 1, the badges begin at 1.45 + 0.15 = 1.60.
        gainsEndTime = at + card->LevelGainDuration();
        at += gainStagger;
    }
}

void PlayerLevelsPageView::PlayBadgeReveals()
{
    for (double at = gainsEndTime + badgeRevealGap; SquadPlayerElement * card : placed)
        if (card->HasBadges())
        {
            card->PlayBadgeReveal(at);
            at += badgeRevealStagger;
        }
}

void PlayerLevelsPageView::PlayEnergyLosses(const std::vector<int>& cardOrder,
                                            const std::map<int, int>& kickoffStaminaByCard,
                                            const std::map<int, EnergyBand>& kickoffBandByCard)
{
    for (double at = energyLossStartDelay; const int cardId : cardOrder)
    {
        SquadPlayerElement* const card = CardOf(cardId);
        const auto stamina = kickoffStaminaByCard.find(cardId);
        const auto band = kickoffBandByCard.find(cardId);
        // A card needs both of its kickoff values; missing either, it is passed over.
        if (!card || stamina == kickoffStaminaByCard.end() || band == kickoffBandByCard.end())
            continue;
        card->PlayEnergyLoss(stamina->second, band->second, at);
        at += energyLossStagger;
    }
}
