/*
 * Shows one man's row: rating, goals, assists, injury and card, with motions for his entrance and
 * for changes of rating. Plain setters act at once, while the animated ones set the number first
 * and then play. Colours return to the one read in OnCreated, and a row that is hidden is put back
 * to rest, so it can be shown again with no trace of a motion cut short.
 */
#include "ui/match/hud/PlayerElement.h"

#include "engine/motion/Offset.h"

namespace Hud {
void PlayerElement::OnCreated()
{
    // Read before any tint, as this is the colour each tint starts from and returns to.
    baseColor = ratingText->Color();
}

void PlayerElement::PlayIntro(bool fromLeft)
{
    intro.Kill();
    setOpacity(0);
    // Reading starts on the right.
    ItemOffset::Put(this, {fromLeft ? introSlideDistance : -introSlideDistance, 0});
    intro = Sequence();
    intro.Append(Tween::Offset(this, {}, introDuration).SetEase(QEasingCurve::OutCubic))
        .Join(Tween::Opacity(this, 1, introDuration))
        .SetLink(this);
}

void PlayerElement::SetRating(int value)
{
    ratingText->SetText(QString::number(value));
    // 3 is Low, 4 to 6 are Middle, and 7 upwards is High.
    ratingBand = value < 4 ? Low : value < 7 ? Middle : High;
    Q_EMIT ratingBandChanged();
}

void PlayerElement::AnimateRatingIncrease(int value)
{
    SetRating(value);
    ratingPunch.Kill();
    // A punch killed halfway leaves the text at an odd size, and the next would start from it.
    ratingText->setScale(1);
    ratingPunch =
        Tween::PunchScale(ratingText, ratingPunchScale, ratingPunchDuration, {.vibration = 5, .elasticity = 0.6});
    Tint(ratingIncreaseColor);
}

void PlayerElement::AnimateRatingDecrease(int value)
{
    SetRating(value);
    Tint(ratingDecreaseColor);
}

void PlayerElement::Tint(const QColor& color)
{
    tint.Kill();
    // Drops what a killed tint left behind. The text and halo then colour together, hold, and fade
    // back together.
    ratingText->SetColor(baseColor);
    changeColor = color;
    Q_EMIT changeColorChanged();
    tint = Sequence();
    tint.Append(Tween::Color(ratingText, color, ratingTintInDuration))
        .Join(Tween::Opacity(ratingHalo, 1, ratingTintInDuration))
        .AppendInterval(ratingTintHoldDuration)
        .Append(Tween::Color(ratingText, baseColor, ratingTintOutDuration))
        .Join(Tween::Opacity(ratingHalo, 0, ratingTintOutDuration))
        .SetLink(this);
}

void PlayerElement::SetGoals(int count)
{
    goalCountText->SetText(QString::number(count));
    goalIcon->SetActive(count > 0);
}

void PlayerElement::SetAssists(int count)
{
    assistCountText->SetText(QString::number(count));
    assistIcon->SetActive(count > 0);
}

void PlayerElement::SetInjury(PlayerInjuryLevel level)
{
    injuryIndicator->SetActive(level != PlayerInjuryLevel::None);
    // The source is set even when there is no injury; the hidden indicator keeps it from
    // mattering.
    injuryIcon->SetSource(level == PlayerInjuryLevel::Severe ? severeInjurySprite : minorInjurySprite);
}

void PlayerElement::SetCardState(MatchCardState state)
{
    cardIndicator->SetActive(state != MatchCardState::None);
    cardIcon->SetSource(state == MatchCardState::Red ? redCardSprite : yellowCardSprite);
}

void PlayerElement::itemChange(ItemChange change, const ItemChangeData& data)
{
    VisualElement::itemChange(change, data);
    // Qt also reports this when a parent is hidden. The colour is invalid until OnCreated has read
    // it, and before that there is nothing to restore.
    if (change == ItemVisibleHasChanged && !data.boolValue && baseColor.isValid())
        Rest();
}

void PlayerElement::Rest()
{
    // The motions are killed before the values are reset, or they would go on writing over them.
    intro.Kill();
    ratingPunch.Kill();
    tint.Kill();
    ItemOffset::Put(this, {});
    setOpacity(1);
    ratingText->setScale(1);
    ratingText->SetColor(baseColor);
    ratingHalo->setOpacity(0);
}
}
