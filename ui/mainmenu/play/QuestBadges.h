/*
 * Gives quest chains a common badge with a button, a pill text and a claim flag, and leaves to
 * subclasses which chain it is, which popup it opens and when it is wanted. A middle class adds a
 * countdown for chains that start over. Follow must come before Refresh or a click, since both use
 * the services it stores.
 */
#pragma once

#include "engine/elements/ButtonElement.h"
#include "foundation/screens/PopupFlow.h"
#include "services/quests/QuestsService.h"

/// Stands for a chain of quests: says when something can be claimed, and opens the chain's popup.
class QuestChainBadge : public VisualElement
{
    Q_OBJECT
    ELEMENT(ButtonElement, button)
    Q_PROPERTY(bool claimReady READ IsClaimReady NOTIFY changed)
    Q_PROPERTY(QString pillText READ PillText NOTIFY changed)
public:
    // Persian for "prize"; the pill shows it in place of the count while something can be claimed.
    static inline const QString PRIZE = QStringLiteral("جایزه");

    struct Services
    {
        QuestsService& quests;
        PopupFlow& popups;
    };
    explicit QuestChainBadge(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    void Follow(const Services& value);
    void Refresh();
    bool IsClaimReady() const { return claimReady; }
    const QString& PillText() const { return pillText; }

Q_SIGNALS:
    // Serves both properties, so it is emitted after both have their new values.
    void changed();

protected:
    void OnCreated() override;
    // Used both to ask for the chain and to recognise its reports, so it must equal the service's
    // own name for it.
    virtual QString ChainType() const = 0;
    virtual DataModelPointer MakePopup() const = 0;
    virtual bool IsWanted(const ChainStatus& status) const { return !status.Quests.empty(); }
    // An override must call this one, or visibility, pill and claim flag stay as they were.
    virtual void ApplyState(const ChainStatus& status);

private:
    Task<> HandleClickedAsync();

    // Kept as an address, so the struct given to Follow must outlive the badge. Null until then.
    const Services* services = nullptr;
    bool claimReady = false;
    QString pillText; // "2/5", or that there is a prize
    Subscription clicks;
    Subscription chains;
};

// Leaves the tab for good reason once all is claimed: this chain has no next cycle to wait for.
class OnboardingBadge : public QuestChainBadge
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit OnboardingBadge(QQuickItem* parent = nullptr) : QuestChainBadge(parent) {}

protected:
    QString ChainType() const override { return QStringLiteral("onboarding"); }
    DataModelPointer MakePopup() const override;
    bool IsWanted(const ChainStatus& status) const override
    {
        return QuestChainBadge::IsWanted(status) && !status.AllClaimed;
    }
};

/// A badge whose chain begins anew when its time is over.
class CyclicQuestBadge : public QuestChainBadge
{
    Q_OBJECT
public:
    explicit CyclicQuestBadge(QQuickItem* parent = nullptr) : QuestChainBadge(parent) {}
    // The countdown calls Refresh and RenderRemaining on this object, so it has to end with it.
    ~CyclicQuestBadge() override { cycle.Cancel(); }

protected:
    void ApplyState(const ChainStatus& status) override;
    /// Each second of the running cycle; without a number when it has no end.
    virtual void RenderRemaining(std::optional<double>) {}

private:
    // The time is taken by value, because the status it comes from may be gone after the first
    // await.
    Task<> FollowCycleAsync(QDateTime cycleEndsAt, Until stopped);

    CancellationSource cycle;
};

// Shows no remaining time, yet the countdown still runs and refreshes the badge when the cycle
// ends.
class DailyRewardBadge : public CyclicQuestBadge
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit DailyRewardBadge(QQuickItem* parent = nullptr) : CyclicQuestBadge(parent) {}

protected:
    QString ChainType() const override { return QStringLiteral("daily"); }
    DataModelPointer MakePopup() const override;
};

class MonthlyQuestsBadge : public CyclicQuestBadge
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(VisualElement, remainingRoot)
    Q_PROPERTY(QString remainingValue MEMBER remainingValue NOTIFY remainingChanged)
    Q_PROPERTY(QString remainingUnit MEMBER remainingUnit NOTIFY remainingChanged)
public:
    explicit MonthlyQuestsBadge(QQuickItem* parent = nullptr) : CyclicQuestBadge(parent) {}

Q_SIGNALS:
    void remainingChanged();

protected:
    QString ChainType() const override { return QStringLiteral("monthly"); }
    DataModelPointer MakePopup() const override;
    void RenderRemaining(std::optional<double> seconds) override;

private:
    // The text last shown, also compared with the new one to spare needless signals.
    QString remainingValue;
    QString remainingUnit;
};
