#pragma once

#include "engine/log/IRestLogger.h"
#include "engine/random/Random.h"
#include "flows/paying/ICurrencyGainEffect.h"
#include "foundation/pool/Pool.h"
#include "foundation/screens/PresenterBase.h"
#include "server/payments/FreshFacts.h"
#include "ui/currency/CurrencyFlight.h"

#include <map>
#include <queue>

class CurrencyHeaderView;
class CurrencySectionView;

/// The gains of one currency that wait for the one that flies.
class CurrencyGainQueue
{
public:
    struct Entry
    {
        qint64 Amount = 0;
        QPointF FromLocal;
    };
    /// False when one flies already: then this gain waits.
    bool TryStart(qint64 amount, QPointF fromLocal);
    /// Nothing left: the next gain may start at once.
    std::optional<Entry> TryDequeueNext();

private:
    std::queue<Entry> pending;
    bool isRunning = false;
};

/// Icons fly from a reward into its balance in the header, and each pushes the count a step up. It lies over the header
/// and is the layer in which they fly.
class CurrencyGainEffect : public VisualElement, public ICurrencyGainEffect, public IPrewarmable
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQmlComponent* flyIcon MEMBER flyIconTemplate REQUIRED)
    Q_PROPERTY(QQmlComponent* impactBurst MEMBER impactBurstTemplate REQUIRED)
    Q_PROPERTY(int flyIconPrewarmCount MEMBER flyIconPrewarmCount)
    Q_PROPERTY(int impactBurstPrewarmCount MEMBER impactBurstPrewarmCount)
    Q_PROPERTY(int prewarmPerFrame MEMBER prewarmPerFrame)
    Q_PROPERTY(double staggerSeconds MEMBER staggerSeconds)
    Q_PROPERTY(double staggerJitter MEMBER staggerJitter)
    Q_PROPERTY(double counterStepDuration MEMBER counterStepDuration)
public:
    explicit CurrencyGainEffect(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    ~CurrencyGainEffect() override { life.Cancel(); }

    void Bind(IRestLogger& logger, IRandom& random, FreshFacts& facts);

    BalanceHold BeginHold(const QString& currencyKey) override;
    void Play(const QString& currencyKey, qint64 amount, QQuickItem* source) override;
    Task<> PrewarmAsync(CancellationToken token) override;

private:
    struct Burst;
    void OnCreated() override;
    void StartBurst(const QString& key, CurrencySectionView& section, const CurrencyGainQueue::Entry& gain);
    void OnIconLanded(const std::shared_ptr<Burst>& burst, CurrencyFlyIcon* icon, qint64 share);
    void CompleteBurst(const Burst& burst);
    Task<> HoldUntilWalletIsFreshAsync(BalanceHold hold);
    QPointF MiddleOf(const QQuickItem* item) const;

    QQmlComponent* flyIconTemplate = nullptr;
    QQmlComponent* impactBurstTemplate = nullptr;
    int flyIconPrewarmCount = 20;
    int impactBurstPrewarmCount = 6;
    int prewarmPerFrame = 4;
    double staggerSeconds = 0.05;
    double staggerJitter = 0.015;
    double counterStepDuration = 0.18;

    IRestLogger* logger = nullptr;
    IRandom* random = nullptr;
    FreshFacts* facts = nullptr;
    CurrencyHeaderView* header = nullptr;
    std::unique_ptr<Pool<CurrencyFlyIcon>> icons;
    std::unique_ptr<Pool<CurrencyGainImpactBurst>> bursts;
    std::map<QString, CurrencyGainQueue> queues;
    CancellationSource life; // Icons that leave the screen with the header find nobody to tell.
};
