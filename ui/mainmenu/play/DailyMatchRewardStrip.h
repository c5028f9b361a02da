/*
 * Declares the strip of daily match rewards and the cell that it repeats. The strip decides what
 * is to be seen and hands each cell one item, its claimed state and whether a divider follows; a
 * cell knows nothing of quests. Follow comes before Refresh, and Refresh is needed again after the
 * strip was hidden, since hiding cancels its fetch and its wait.
 */
#pragma once

#include "engine/elements/ImageElement.h"
#include "foundation/images/ImageLoadHandle.h"
#include "foundation/pool/Pool.h"
#include "services/currency/Currency.h"
#include "services/luckybox/LuckyBoxService.h"
#include "services/quests/QuestsService.h"
#include "services/rewards/RewardItems.h"

/// What one of today's matches brings.
class DailyMatchRewardCell : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(QQuickItem, icon) // the whole picture, dimmed once it is claimed
    ELEMENT(ImageElement, chestImage)
    ELEMENT(VisualElement, starsRow)
    ELEMENT(ImageElement, packImage)
    ELEMENT(VisualElement, claimedMark)
    ELEMENT(VisualElement, divider) // to the next cell
    Q_PROPERTY(QString packFallbackSprite MEMBER packFallbackSprite)
    Q_PROPERTY(double claimedIconAlpha MEMBER claimedIconAlpha)
    Q_PROPERTY(int starCount MEMBER starCount NOTIFY starCountChanged)
public:
    explicit DailyMatchRewardCell(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    void Show(const RewardItem& item, const LuckyBoxArt& boxArt, const CurrencyCatalog& currencies);
    void ShowEmpty();
    void SetClaimed(bool claimed);
    void SetDividerVisible(bool visible) { divider->SetActive(visible); }

Q_SIGNALS:
    void starCountChanged();

private:
    // The picture must be chestImage, packImage or nullptr for none.
    void ShowOnly(VisualElement* picture);

    QString packFallbackSprite;
    double claimedIconAlpha = 0.43;
    // The level of the lucky box shown last. Other rewards leave it alone, as the row of stars is
    // hidden then.
    int starCount = 0;
    ImageLoadHandle packLoad;
};

/// Today's rewards for playing, one for each match. When all are taken, what every further match still brings.
class DailyMatchRewardStrip : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(VisualElement, content)
    ELEMENT(VisualElement, panel)
    ELEMENT(VisualElement, rewardBubble)
    ELEMENT(ImageElement, rewardBubbleIcon)
    ELEMENT(QQmlComponent, cellTemplate)
    ELEMENT(QQuickItem, cellContainer)
    Q_PROPERTY(QString packFallbackSprite MEMBER packFallbackSprite)
public:
    static inline const QString CHAIN_TYPE = QStringLiteral("daily_match");

    // The strip keeps a pointer to this struct, so the struct itself must outlive it, not just
    // what it refers to.
    struct Services
    {
        QuestsService& quests;
        const RewardItems& items;
        LuckyBoxService& luckyBoxes;
        const LuckyBoxArt& boxArt;
        const CurrencyCatalog& currencies;
        IRestLogger& logger;
    };
    explicit DailyMatchRewardStrip(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    ~DailyMatchRewardStrip() override { Rest(); }

    void Follow(const Services& value);
    /// `reward`: of every match of the league.
    void Refresh(std::optional<RewardBucket> reward);

protected:
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    void Rest();
    void RefreshChain();
    // Call it only when latest is set.
    bool IsCycleOver() const;
    Task<> FetchAsync(Until stopped);
    void Render(const ChainStatus& status);
    void Hide();
    void DrawCell(DailyMatchRewardCell& cell, const QuestStatus& quest, bool isLast);
    // Call it only when shown is set.
    void ApplyMode();
    void ShowBubbleIcon();
    Task<> FollowCycleAsync(QDateTime cycleEndsAt, Until stopped);

    const Services* services = nullptr;
    QString packFallbackSprite;
    // Made by the first Render that has quests to show, then filled again by later ones.
    std::optional<Pool<DailyMatchRewardCell>> cells;
    ImageLoadHandle bubbleIconLoad;
    // Doubles as the sign that chains may be drawn: Rest empties it, RefreshChain sets it.
    std::unique_ptr<CancellationSource> fetch;
    CancellationSource cycle; // until the next chain
    // The last chain heard of, kept through hiding and drawn again while its cycle lasts.
    std::optional<ChainStatus> latest;
    std::optional<ChainStatus> shown; // none while the strip is hidden
    // Read when the bubble is drawn; the cells take their rewards from the quests.
    std::optional<RewardBucket> matchReward;
    Subscriptions links;
};
