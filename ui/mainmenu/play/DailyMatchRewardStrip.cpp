/*
 * Draws the day's chain of match rewards as a row of cells, or a bubble with the ordinary match
 * reward once all are claimed and no lucky box waits. Refresh stores that reward, draws the chain
 * already known and fetches a new one. Chains reach Render through the ChainChanged event, not
 * through the reply to the fetch. Render fills the cells and starts a wait for the end of the
 * cycle, which fetches again. ApplyMode then picks cells or bubble, also when the unopened boxes
 * change.
 */
#include "ui/mainmenu/play/DailyMatchRewardStrip.h"

#include "foundation/images/AssetCategories.h"
#include "foundation/time/DueMoment.h"
#include "services/quests/QuestTimes.h"

// With nullptr no picture matches, so all three go dark. The stars belong to the chest and follow
// it.
void DailyMatchRewardCell::ShowOnly(VisualElement* picture)
{
    chestImage->SetActive(picture == chestImage);
    starsRow->SetActive(picture == chestImage);
    packImage->SetActive(picture == packImage);
}

void DailyMatchRewardCell::Show(const RewardItem& item, const LuckyBoxArt& boxArt, const CurrencyCatalog& currencies)
{
    if (item.Kind == RewardItemKind::Pack)
    {
        ShowOnly(packImage);
        Forget(packLoad.Load(packImage, item.PackImageUrl, AssetCategories::ShopProducts, packFallbackSprite));
        return;
    }
    // Currency icons share packImage with the packs, so a pack picture that arrives late would
    // cover them.
    packLoad.Cancel();
    if (item.Kind == RewardItemKind::LuckyBox)
    {
        chestImage->SetSource(boxArt.ChestFor(item.LuckyBoxLevel));
        starCount = item.LuckyBoxLevel;
        Q_EMIT starCountChanged();
        return ShowOnly(chestImage);
    }
    const CurrencyDefinition* currency = currencies.TryGet(item.Currency);
    if (!currency)
        return ShowEmpty();
    packImage->SetSource(currency->Icon);
    ShowOnly(packImage);
}

void DailyMatchRewardCell::ShowEmpty()
{
    packLoad.Cancel();
    ShowOnly(nullptr);
}

void DailyMatchRewardCell::SetClaimed(bool claimed)
{
    icon->setOpacity(claimed ? claimedIconAlpha : 1);
    claimedMark->SetActive(claimed);
}

void DailyMatchRewardStrip::Follow(const Services& value)
{
    services = &value;
    links.Clear();
    links += value.luckyBoxes.UnopenedChanged.Subscribe([this](const LuckyBoxService::Boxes&) {
        // ApplyMode reads shown without a check, and a change of boxes can come while the strip is
        // hidden.
        if (shown)
            ApplyMode();
    });
    links += value.quests.ChainChanged.Subscribe([this](const QString& chainType, const ChainStatus& status) {
        if (chainType != CHAIN_TYPE)
            return;
        // Kept even when it is not drawn, so that the next Refresh has something to show at once.
        latest = status;
        // A fetch source exists from Refresh until Rest. Without one the strip is at rest, and
        // drawing would start the cycle wait again.
        if (fetch)
            Render(status);
    });
}

void DailyMatchRewardStrip::itemChange(ItemChange change, const ItemChangeData& data)
{
    VisualElement::itemChange(change, data);
    // Becoming visible starts nothing here; the owner has to call Refresh.
    if (change == ItemVisibleHasChanged && !data.boolValue)
        Rest();
}

void DailyMatchRewardStrip::Rest()
{
    cycle.Cancel();
    if (const auto last = std::exchange(fetch, nullptr))
        last->Cancel();
}

void DailyMatchRewardStrip::Refresh(std::optional<RewardBucket> reward)
{
    matchReward = std::move(reward);
    RefreshChain();
}

void DailyMatchRewardStrip::RefreshChain()
{
    // The test of latest must stay first, as IsCycleOver dereferences it.
    if (latest && !IsCycleOver())
        Render(*latest);
    if (const auto last = std::exchange(fetch, std::make_unique<CancellationSource>()))
        last->Cancel();
    Forget(FetchAsync(fetch->Token()));
}

Task<> DailyMatchRewardStrip::FetchAsync(Until stopped)
{
    // A success draws nothing here. A failure leaves the cells alone while the known chain is
    // still running.
    const Result<ChainStatus> chain = co_await services->quests.GetChainAsync(CHAIN_TYPE, stopped.Quietly());
    if (!chain.IsSuccess() && (!latest || IsCycleOver()))
        Hide(); // Yesterday's prizes are no promise.
}

bool DailyMatchRewardStrip::IsCycleOver() const
{
    // A chain without an end time never counts as over.
    return latest->CycleEndsAt && CycleTimeFormatter::Remaining(*latest->CycleEndsAt) <= 0;
}

void DailyMatchRewardStrip::Hide()
{
    shown.reset();
    content->SetActive(false);
}

void DailyMatchRewardStrip::Render(const ChainStatus& status)
{
    // Replaces the wait of the chain drawn before. It is set up ahead of the return below, so a
    // locked or empty chain is also fetched again when its cycle ends.
    cycle.Cancel();
    cycle = CancellationSource();
    if (status.CycleEndsAt)
        Forget(FollowCycleAsync(*status.CycleEndsAt, cycle.Token()));
    if (status.Locked || status.Quests.empty())
        return Hide();
    shown = status;
    content->SetActive(true);
    if (!cells)
        cells.emplace(cellTemplate, 0, cellContainer);
    const std::vector<QuestStatus> quests = status.InOrder();
    cells->Fill(quests, [&](DailyMatchRewardCell& cell, const QuestStatus& quest) {
        // This compares addresses, so it finds the last cell only while the lambda is given the
        // vector's own elements and not copies.
        DrawCell(cell, quest, &quest == &quests.back());
    });
    ApplyMode();
}

void DailyMatchRewardStrip::DrawCell(DailyMatchRewardCell& cell, const QuestStatus& quest, bool isLast)
{
    // The rarest thing of a reward speaks for it.
    const std::vector<RewardItem> items = services->items.From(quest.RewardBucket);
    // The order of the RewardItemKind values decides what is rarest: the greatest wins, and of
    // equals the first. An empty list gives end().
    const auto rarest = std::ranges::max_element(items, {}, &RewardItem::Kind);
    if (rarest != items.end())
        cell.Show(*rarest, services->boxArt, services->currencies);
    else
    {
        services->logger.Warn("[DailyMatchRewardStrip] Slot " + quest.QuestCode + " has no reward to show");
        cell.ShowEmpty();
    }
    cell.SetClaimed(quest.IsClaimed());
    cell.SetDividerVisible(!isLast);
}

void DailyMatchRewardStrip::ApplyMode()
{
    // An empty list of boxes means something only once they are loaded; without that test the
    // bubble could appear too early.
    const bool wantsBubble =
        shown->AllClaimed && services->luckyBoxes.IsLoaded() && services->luckyBoxes.Unopened().empty();
    // Compared before the switch below, so that the log tells of changes and not of every redraw.
    if (wantsBubble != rewardBubble->IsActive())
        services->logger.Info(
            wantsBubble ? QStringLiteral("[DailyMatchRewardStrip] All daily rewards received and no Lucky Box "
                                         "unopened; showing the match reward bubble")
                        : QStringLiteral("[DailyMatchRewardStrip] Showing the daily reward cells"));
    panel->SetActive(!wantsBubble);
    rewardBubble->SetActive(wantsBubble);
    if (wantsBubble)
        ShowBubbleIcon();
}

void DailyMatchRewardStrip::ShowBubbleIcon()
{
    const std::vector<RewardItem> items = services->items.From(matchReward);
    const RewardItem* first = items.empty() ? nullptr : &items.front();
    if (first && first->Kind == RewardItemKind::Pack)
    {
        Forget(bubbleIconLoad.Load(rewardBubbleIcon, first->PackImageUrl, AssetCategories::ShopProducts,
                                   packFallbackSprite));
        return;
    }
    // Stops a pack picture still on its way from replacing the icon set below.
    bubbleIconLoad.Cancel();
    rewardBubbleIcon->SetActive(true);
    if (first && first->Kind == RewardItemKind::LuckyBox)
        rewardBubbleIcon->SetSource(services->boxArt.ChestFor(first->LuckyBoxLevel));
    else if (const CurrencyDefinition* currency =
                 services->currencies.TryGet(first ? first->Currency : CurrencyKey::Money))
        rewardBubbleIcon->SetSource(currency->Icon);
}

Task<> DailyMatchRewardStrip::FollowCycleAsync(QDateTime cycleEndsAt, Until stopped)
{
    co_await DueMoment::UntilPassedAsync(UnixTime::ToUnixMs(cycleEndsAt), stopped);
    // The chain just ended is not drawn again. If the fetch fails as well, FetchAsync hides the
    // strip.
    RefreshChain();
}
