/*
 * Draws a monthly quest's card: its progress, its pack picture and whether it is claimed. Text and
 * bar use the same limited progress, so they agree.
 */
#include "ui/rewards/quests/MonthlyQuestsPopup.h"

#include "engine/text/Isolate.h"
#include "foundation/screens/UIFactory.h"

const DeclaredScreen<MonthlyQuestsPopupPresenter> declared;

double MonthlyQuestCardElement::Fill() const
{
    const int target = Quest().TargetCount;
    // 3 of 10 gives 0.3, while 0 of 10 gives MIN_FILL, about 0.05. A target below 1 also gives
    // MIN_FILL and avoids dividing by zero.
    return std::max(target >= 1 ? double(ShownProgress()) / target : 0, MIN_FILL);
}

void MonthlyQuestCardElement::Render(const RewardArt&)
{
    const QuestStatus& quest = Quest();
    titleText->SetText(quest.Title);
    progressText->SetText(Isolate(QStringLiteral("%1/%2").arg(ShownProgress()).arg(quest.TargetCount)));
    // A quest without a reward has an empty address here; the fallback sprite is passed to the
    // load either way.
    const QString picture = quest.RewardBucket ? quest.RewardBucket->PackImageUrl : QString();
    Forget(packLoad.Load(packImage, picture, AssetCategories::ShopProducts, packFallbackSprite));

    claimButton->SetActive(!quest.IsClaimed());
    claimedBadge->SetActive(quest.IsClaimed());
    for (VisualElement* part : std::initializer_list<VisualElement*>{titleText, progressText, progressFill})
        part->setOpacity(quest.IsClaimed() ? CLAIMED_TEXT_ALPHA : 1);
    packImage->setOpacity(quest.IsClaimed() ? CLAIMED_PACK_ALPHA : 1);
}
