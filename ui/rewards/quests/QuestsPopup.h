#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/ScrollElement.h"
#include "flows/rewards/RewardEffects.h"
#include "foundation/header/HeaderState.h"
#include "foundation/popups/toast/IToastService.h"
#include "foundation/screens/PopupViewBase.h"
#include "foundation/screens/PresenterBase.h"
#include "foundation/time/CountdownTimer.h"
#include "services/quests/QuestsService.h"
#include "ui/common/RetryOffer.h"
#include "ui/common/rewards/RewardRow.h"

/// What a quest's prize is drawn with.
struct RewardArt
{
    const CurrencyCatalog& currencies;
    const LuckyBoxArt& boxes;
};

/// One quest of a list. Its template draws three forms: not done yet, waiting to be claimed, claimed.
class QuestElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Its kinds are drawn")
    Q_PROPERTY(bool claimable READ IsClaimable NOTIFY bound)
    Q_PROPERTY(bool claimed READ IsClaimed NOTIFY bound)
    /// Whether the player has seen it as it was before: then it may move into its new form.
    Q_PROPERTY(bool wasSeen READ WasSeen NOTIFY seen)
public:
    explicit QuestElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    Event<const QuestStatus&> ClaimClicked;

    void Bind(const QuestStatus& value, const RewardArt& art);
    /// Only a quest that waits to be claimed reacts.
    void SetClaimInteractable(bool value);
    const QuestStatus& Quest() const { return quest; }
    bool IsClaimable() const { return quest.IsClaimable(); }
    bool IsClaimed() const { return quest.IsClaimed(); }
    bool WasSeen() const { return wasSeen; }

Q_SIGNALS:
    void seen();
    void bound();

protected:
    virtual ButtonElement& ClaimButton() const = 0;
    virtual void Render(const RewardArt& art) = 0;
    void OnCreated() override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    QuestStatus quest;
    bool isFilled = false; // since it came into sight
    bool wasSeen = false;
    Subscription clicks;
};

class QuestsPopupView : public PopupViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(QQuickItem, missionContainer)
    ELEMENT(QQmlComponent, missionTemplate)
    ELEMENT(ButtonElement, backButton)
    ELEMENT(RetryOffer, retry)
    Q_PROPERTY(TextElement* remainingTimeText MEMBER remainingTimeText) // only where something ends
    Q_PROPERTY(bool timed READ IsTimed NOTIFY timedChanged)
    Q_PROPERTY(int claimableCount READ ClaimableCount NOTIFY rendered)
public:
    Event<const QuestStatus&> ClaimRequested;

    void Render(const std::vector<QuestStatus>& quests, const RewardArt& art);
    void SetClaimsInteractable(bool value);
    /// Empty: nothing counts down.
    void SetRemainingTime(const QString& text);
    bool IsTimed() const { return remainingTimeText && !remainingTimeText->Text().isEmpty(); }
    std::vector<QuestElement*> Rows() { return pool ? pool->ActiveItems() : std::vector<QuestElement*>(); }
    int ClaimableCount() { return int(std::ranges::count_if(Rows(), &QuestElement::IsClaimable)); }

Q_SIGNALS:
    void rendered();
    void timedChanged();

private:
    TextElement* remainingTimeText = nullptr;
    std::optional<Pool<QuestElement>> pool;
    Subscriptions clicks;
};

/// What the popups of all chains do: they show a chain, pay out what is done, and fetch the next chain when one ends.
class QuestsPopupPresenter : public Presenter<QuestsPopupView, DataModelBase>
{
public:
    struct Services
    {
        QuestsService& quests;
        PaidCalls& paid;
        RewardEffects& rewards;
        ICurrencyHeaderForeground& headerForeground;
        ICurrencyVisibility& currencies;
        IToastService& toasts;
        const CurrencyCatalog& catalog;
        const LuckyBoxArt& boxArt;
    };
    struct Chain
    {
        QString type;
        QString rewardSource; // the name of its gains in the analytics
        bool hasPeriods = true;
        bool closesWhenEmpty = false;
    };

protected:
    QuestsPopupPresenter(const Services& services, Chain chain) : services(services), chain(std::move(chain)) {}

    void OnOpen() override;
    void OnClose() override;
    virtual QString Describe(double /*remainingSeconds*/) const { return {}; }
    /// Just before the gains fly.
    virtual void OnGaining(const std::optional<RewardBucket>&) {}

    Services services;

private:
    Task<> FetchAsync(CancellationToken token);
    void Render(const ChainStatus& status);
    Task<> ClaimAsync(QuestStatus quest, CancellationToken token);
    void StartCountdown(const std::optional<QDateTime>& end);

    Chain chain;
    std::unique_ptr<CountdownTimer> countdown;
    Subscriptions ticks;
    bool isClaiming = false;
};
