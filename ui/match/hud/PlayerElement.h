/*
 * Shows one player's row in a match list and is driven entirely from outside. Plain setters write
 * straight into the template's elements, while the rating has three ways in: one sets it, and two
 * are for a rise and a fall. PlayerRatingTicker chooses among these and owns the number; the row
 * keeps only what it needs for display, such as the band and the colour of the last change.
 * Sprites and colours come from QML through properties.
 */
#pragma once

#include "engine/elements/ImageElement.h"
#include "engine/elements/TextElement.h"
#include "engine/motion/Tween.h"
#include "services/cards/PlayerCondition.h"
#include "services/match/MatchService.h"

namespace Hud {
/// A man in the list under the pitch: where he plays, what has happened to him, and how he does.
class PlayerElement : public VisualElement
{
    Q_OBJECT
    QML_NAMED_ELEMENT(MatchPlayerElement) // Another one is the card of a player.
    ELEMENT(TextElement, nameText)
    ELEMENT(TextElement, positionText)
    ELEMENT(TextElement, ratingText)
    ELEMENT(QQuickItem, ratingHalo) // seen while the rating changes
    ELEMENT(TextElement, goalCountText)
    ELEMENT(VisualElement, goalIcon)
    ELEMENT(TextElement, assistCountText)
    ELEMENT(VisualElement, assistIcon)
    ELEMENT(VisualElement, captainBadge)
    ELEMENT(VisualElement, substituteMark)
    ELEMENT(VisualElement, injuryIndicator)
    ELEMENT(ImageElement, injuryIcon)
    ELEMENT(VisualElement, cardIndicator)
    ELEMENT(ImageElement, cardIcon)
    ELEMENT(VisualElement, alertFrame)
    Q_PROPERTY(QString minorInjurySprite MEMBER minorInjurySprite)
    Q_PROPERTY(QString severeInjurySprite MEMBER severeInjurySprite)
    Q_PROPERTY(QString yellowCardSprite MEMBER yellowCardSprite)
    Q_PROPERTY(QString redCardSprite MEMBER redCardSprite)
    Q_PROPERTY(int ratingBand MEMBER ratingBand NOTIFY ratingBandChanged)
    Q_PROPERTY(QColor ratingIncreaseColor MEMBER ratingIncreaseColor)
    Q_PROPERTY(QColor ratingDecreaseColor MEMBER ratingDecreaseColor)
    Q_PROPERTY(QColor changeColor MEMBER changeColor NOTIFY changeColorChanged) // of the last change
public:
    // The property is a plain int and the enum is not registered with Q_ENUM, so a template
    // compares numbers. Changing a value here changes what templates see.
    enum RatingBand
    {
        Low = 0,
        Middle = 1, // from 4
        High = 2,   // from 7
    };

    explicit PlayerElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    /// He slides in from the side where reading starts, or from the other.
    void PlayIntro(bool fromLeft);
    // Like the other inline setters, this uses its element without a null check, so the template's
    // elements must be in place before the first call.
    void SetName(const QString& value) { nameText->SetText(value); }
    /// Of "CMF-R" the first part says enough.
    void SetPosition(const QString& value) { positionText->SetText(value.section('-', 0, 0)); }
    // The ticker uses this when a row is bound and when all ratings are completed at once, where
    // no single step is to be shown.
    void SetRating(int value);
    // Here and in the decrease, the ticker passes the new rating, not the difference: a step of 2
    // from 5 arrives as 7.
    void AnimateRatingIncrease(int value);
    void AnimateRatingDecrease(int value);
    void SetGoals(int count);
    void SetAssists(int count);
    void SetIsCaptain(bool value) { captainBadge->SetActive(value); }
    void SetIsSubstitute(bool value) { substituteMark->SetActive(value); }
    void SetInjury(PlayerInjuryLevel level);
    void SetCardState(MatchCardState state);
    /// He has left the pitch.
    void SetAlert(bool active) { alertFrame->SetActive(active); }

Q_SIGNALS:
    void ratingBandChanged();
    void changeColorChanged();

protected:
    void OnCreated() override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    static constexpr double introSlideDistance = 40;
    static constexpr double introDuration = 0.3;
    static constexpr double ratingPunchScale = 0.08;
    static constexpr double ratingPunchDuration = 0.25;
    static constexpr double ratingTintInDuration = 0.12;
    static constexpr double ratingTintHoldDuration = 0.3;
    static constexpr double ratingTintOutDuration = 0.35;

    void Tint(const QColor& color);
    void Rest();

    QString minorInjurySprite;
    QString severeInjurySprite;
    QString yellowCardSprite;
    QString redCardSprite;
    // Middle fits the ticker's starting rating of 5. A write through the property emits
    // ratingBandChanged, but C++ code that assigns the member directly has to emit it itself.
    int ratingBand = Middle;
    QColor ratingIncreaseColor = QColor::fromRgbF(0.35f, 0.9f, 0.45f);
    QColor ratingDecreaseColor = QColor::fromRgbF(0.95f, 0.42f, 0.42f);
    QColor changeColor;
    QColor baseColor;
    Sequence intro = Sequence::None();
    Tween ratingPunch;
    Sequence tint = Sequence::None();
};
}
