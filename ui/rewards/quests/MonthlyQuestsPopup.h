/*
 * Declares the card of a monthly quest and the presenter that shows such quests. Both build on the
 * common quests popup: the card supplies its drawing and claim button, the presenter its settings
 * and wording of the time left.
 */
#pragma once

#include "doors/RewardPopups.h"
#include "services/quests/QuestTimes.h"
#include "ui/rewards/quests/QuestsPopup.h"

/// A quest that takes weeks, and the pack that it earns.
class MonthlyQuestCardElement : public QuestElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, titleText)
    ELEMENT(TextElement, progressText)
    ELEMENT(VisualElement, progressFill)
    ELEMENT(ImageElement, packImage)
    ELEMENT(ButtonElement, claimButton)
    ELEMENT(VisualElement, claimedBadge)
    Q_PROPERTY(QString packFallbackSprite MEMBER packFallbackSprite)
    Q_PROPERTY(double fill READ Fill NOTIFY bound)
public:
    static constexpr double MIN_FILL = 5.0 / 98; // An empty bar still shows where it grows from.
    static constexpr double CLAIMED_TEXT_ALPHA = 0.46;
    static constexpr double CLAIMED_PACK_ALPHA = 0.5;

    explicit MonthlyQuestCardElement(QQuickItem* parent = nullptr) : QuestElement(parent) {}
    /// How much of the bar is filled.
    double Fill() const;

protected:
    // Tells the base class which button claims; it must be present in the template.
    ButtonElement& ClaimButton() const override { return *claimButton; }
    void Render(const RewardArt& art) override;

private:
    // Keeps progress between 0 and the target: 12 of 10 counts as 10. A negative target is raised
    // to 0 first, because std::clamp needs an upper bound no lower than the lower one.
    int ShownProgress() const { return std::clamp(Quest().ProgressCount, 0, std::max(Quest().TargetCount, 0)); }

    QString packFallbackSprite;
    // Kept as a member, so each Render loads through the same handle.
    ImageLoadHandle packLoad;
};

/// The quests of this month.
class MonthlyQuestsPopupPresenter : public QuestsPopupPresenter
{
public:
    static constexpr const char* ADDRESS = MonthlyQuestsPopupDataModel::ADDRESS;

    // Unlike the daily popup, this one asks to be closed when it is empty.
    explicit MonthlyQuestsPopupPresenter(const Services& services)
        : QuestsPopupPresenter(services, {.type = "monthly", .rewardSource = "quest", .closesWhenEmpty = true})
    {
    }

protected:
    QString Describe(double remaining) const override
    {
        return MonthlyQuestsTimeFormatter::FormatLargestUnit(remaining);
    }
};
