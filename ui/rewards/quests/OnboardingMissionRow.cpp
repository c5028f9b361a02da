/*
 * Draws a quest row in one of three states: open, completed or claimed. Completion dims the text
 * and ticks the box, while claiming also hides the explanation, progress, prizes and button.
 */
#include "ui/rewards/quests/OnboardingMissionRow.h"

#include "engine/text/Isolate.h"

void OnboardingMissionRow::Render(const RewardArt& art)
{
    const QuestStatus& quest = Quest();
    titleText->SetText(quest.Title);
    descriptionText->SetText(quest.Description);
    const bool isCompleted = quest.CompletedAt.has_value();
    for (TextElement* text : {titleText, descriptionText, progressText})
        text->SetColor(isCompleted ? dimmedTextColor : activeTextColor);
    // A single-step quest shows no count, as the tick says enough.
    progressText->SetActive(!quest.IsClaimed() && quest.TargetCount > 1);
    // Progress is kept within the target, so 5 of 3 reads 3/3.
    progressText->SetText(Isolate(QStringLiteral("%1/%2")
                                      .arg(std::clamp(quest.ProgressCount, 0, std::max(quest.TargetCount, 0)))
                                      .arg(quest.TargetCount)));
    checkboxMarkIcon->SetActive(isCompleted);

    // Claimed is tested first, because a claimed quest may be completed as well.
    rewardLabel->SetText(quest.IsClaimed() ? CLAIMED_LABEL : isCompleted ? CLAIM_LABEL : PREVIEW_LABEL);
    if (!rewards)
        rewards.emplace(currencyRowContainer, prizeTemplate, art.currencies, art.boxes, packFallbackSprite,
                        RewardItems());
    // Rendering no reward replaces the prizes drawn while the quest was unclaimed.
    rewards->Render(quest.IsClaimed() ? std::nullopt : quest.RewardBucket);
    for (VisualElement* part :
         std::initializer_list<VisualElement*>{descriptionText, staticDescriptionText, rewardButton})
        part->SetActive(!quest.IsClaimed());
    claimedMarker->SetActive(quest.IsClaimed());
}
