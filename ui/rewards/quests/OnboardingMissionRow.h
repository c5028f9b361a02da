/*
 * Declares a quest row with a description, a tick box and a list of prizes. The base class holds
 * the quest, and this row supplies the drawing and the button that claims.
 */
#pragma once

#include "ui/rewards/quests/QuestsPopup.h"

/// A quest with its explanation: one of today's, or a new player's.
class OnboardingMissionRow : public QuestElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, titleText)
    ELEMENT(TextElement, descriptionText)
    ELEMENT(TextElement, staticDescriptionText)
    ELEMENT(TextElement, progressText)
    ELEMENT(VisualElement, checkboxMarkIcon)
    ELEMENT(TextElement, rewardLabel)
    ELEMENT(QQuickItem, currencyRowContainer)
    ELEMENT(QQmlComponent, prizeTemplate)
    ELEMENT(ButtonElement, rewardButton)
    ELEMENT(VisualElement, claimedMarker)
    Q_PROPERTY(QColor activeTextColor MEMBER activeTextColor)
    Q_PROPERTY(QColor dimmedTextColor MEMBER dimmedTextColor)
    Q_PROPERTY(QString packFallbackSprite MEMBER packFallbackSprite)
public:
    // The three labels follow the quest's state: claimed, completed but unclaimed, and not yet
    // completed.
    static inline const QString CLAIMED_LABEL = QStringLiteral("دریافت شد");
    static inline const QString CLAIM_LABEL = QStringLiteral("دریافت جایزه");
    static inline const QString PREVIEW_LABEL = QStringLiteral("جایزه");

    explicit OnboardingMissionRow(QQuickItem* parent = nullptr) : QuestElement(parent) {}

protected:
    ButtonElement& ClaimButton() const override { return *rewardButton; }
    void Render(const RewardArt& art) override;

private:
    QColor activeTextColor = Qt::white;
    // White like the active colour, so completed text looks no different until the template sets
    // another.
    QColor dimmedTextColor = Qt::white;
    QString packFallbackSprite;
    // Created by the first Render and reused, so the fallback sprite must be set before then.
    std::optional<RewardRowRenderer> rewards;
};
