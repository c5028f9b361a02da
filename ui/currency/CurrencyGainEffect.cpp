/*
 * Splits a gain into icons that fly to the balance in the header and raise its count as they land.
 * Play lets one burst run per currency and queues the rest; StartBurst launches the icons,
 * OnIconLanded adds each share, and the last landing goes to CompleteBurst, which starts the next
 * gain or waits for a fresh wallet. A hold on the section spans all of this. Play does nothing
 * until Bind has found the header.
 */
#include "ui/currency/CurrencyGainEffect.h"

#include "ui/currency/CurrencyHeader.h"

#include <array>
#include <limits>

namespace {
struct IconCountBreakpoint
{
    qint64 Threshold;
    int IconCount;
};
// The search takes the first step that fits, so the thresholds must rise. The last is the largest
// qint64, so a step is found for any amount.
constexpr std::array<IconCountBreakpoint, 3> IconCountBreakpoints{
    {{50, 3}, {2000, 6}, {std::numeric_limits<qint64>::max(), 10}}};

// 50 gives 3 icons, 51 gives 6 and 2001 gives 10.
int IconCount(qint64 amount)
{
    return std::ranges::find_if(IconCountBreakpoints, [amount](const auto& step) { return amount <= step.Threshold; })
        ->IconCount;
}
}

bool CurrencyGainQueue::TryStart(qint64 amount, QPointF fromLocal)
{
    if (!std::exchange(isRunning, true))
        return true;
    pending.push({amount, fromLocal});
    return false;
}

std::optional<CurrencyGainQueue::Entry> CurrencyGainQueue::TryDequeueNext()
{
    // isRunning stays true while an entry is handed over, so a gain that comes in meanwhile still
    // queues.
    if (pending.empty())
    {
        isRunning = false;
        return std::nullopt;
    }
    const Entry next = pending.front();
    pending.pop();
    return next;
}

// State of one gain, shared by the callbacks of its icons, so it lives as long as one of them may
// still land.
struct CurrencyGainEffect::Burst
{
    QString key;
    CurrencySectionView& section;
    BalanceHold hold;
    QPointF to;
    qint64 shown; // What the header counts to, a step with each landing.
    int flying;
};

void CurrencyGainEffect::OnCreated()
{
    icons = std::make_unique<Pool<CurrencyFlyIcon>>(flyIconTemplate, 0, this);
    bursts = std::make_unique<Pool<CurrencyGainImpactBurst>>(impactBurstTemplate, 0, this);
}

void CurrencyGainEffect::Bind(IRestLogger& restLogger, IRandom& chance, FreshFacts& freshFacts)
{
    logger = &restLogger;
    random = &chance;
    facts = &freshFacts;
    header = FindAbove<CurrencyHeaderView>(this);
    if (!header)
        logger->Error(QStringLiteral("[CurrencyGainEffect] No CurrencyHeaderView around the effect."));
}

BalanceHold CurrencyGainEffect::BeginHold(const QString& currencyKey)
{
    CurrencySectionView* section = header ? header->TryGetHoldTarget(currencyKey) : nullptr;
    return section ? section->Hold() : BalanceHold();
}

void CurrencyGainEffect::Play(const QString& currencyKey, qint64 amount, QQuickItem* source)
{
    if (!header)
        return;
    if (amount <= 0)
    {
        logger->Warn(QStringLiteral("[CurrencyGainEffect] Play called with non-positive amount (%1) for '%2'.")
                         .arg(amount)
                         .arg(currencyKey));
        return;
    }
    CurrencySectionView* section = header->TryGetGainTarget(currencyKey);
    if (!section)
    {
        logger->Debug("[CurrencyGainEffect] '" + currencyKey + "' has no visible target; skipping burst.");
        return;
    }
    const QPointF from = source ? MiddleOf(source) : QPointF(width() / 2, height() / 2);
    if (queues[currencyKey].TryStart(amount, from))
        StartBurst(currencyKey, *section, {amount, from});
}

void CurrencyGainEffect::StartBurst(const QString& key, CurrencySectionView& section,
                                    const CurrencyGainQueue::Entry& gain)
{
    const int count = IconCount(gain.Amount);
    const auto burst = std::make_shared<Burst>(
        Burst{key, section, section.Hold(), MiddleOf(section.icon), section.DisplayedValue(), count});
    for (int i = 0; i < count; ++i)
    {
        // Whole division would lose the rest, so the last icon carries it: 100 over 6 icons is
        // five times 16 and then 20. A gain of 2 gives 0, 0 and 2.
        const qint64 share = gain.Amount / count + (i == count - 1 ? gain.Amount % count : 0);
        const double delay = staggerSeconds * i + random->Range(0.0, staggerJitter);
        CurrencyFlyIcon* icon = icons->RequestActive();
        icon->Launch({gain.FromLocal, burst->to, section.Definition().Icon, section.icon->Tint(), delay}, *random,
                     [this, alive = life.Token(), burst, icon, share] {
                         // The destructor cancels life, so an icon cut short after that does not
                         // touch the effect.
                         if (!alive.IsCancelled())
                             OnIconLanded(burst, icon, share);
                     });
    }
}

void CurrencyGainEffect::OnIconLanded(const std::shared_ptr<Burst>& burst, CurrencyFlyIcon* icon, qint64 share)
{
    icons->Release(icon);
    CurrencyGainImpactBurst* dots = bursts->RequestActive();
    dots->Play(burst->to, *random, [this, alive = life.Token(), dots] {
        if (!alive.IsCancelled())
            bursts->Release(dots);
    });
    burst->shown += share;
    // This goes past the hold, which stops only values that come through ApplyValue.
    burst->section.AnimateGainStep(burst->shown, counterStepDuration, QEasingCurve::OutQuad);
    if (--burst->flying == 0)
        CompleteBurst(*burst);
}

void CurrencyGainEffect::CompleteBurst(const Burst& burst)
{
    // The next burst takes its own hold while this one still has its hold, so the section is not
    // released in between.
    if (const std::optional<CurrencyGainQueue::Entry> next = queues[burst.key].TryDequeueNext())
        StartBurst(burst.key, burst.section, *next);
    else
        Forget(HoldUntilWalletIsFreshAsync(burst.hold));
}

// The hold is taken by value, so the coroutine keeps it until the wait is over.
Task<> CurrencyGainEffect::HoldUntilWalletIsFreshAsync([[maybe_unused]] BalanceHold hold)
{
    // The header would fall back to what was owned before the gain.
    co_await facts->UntilFreshAsync({Fact::Wallet});
}

QPointF CurrencyGainEffect::MiddleOf(const QQuickItem* item) const
{
    // Converted to the coordinates of this item, in which the icons fly.
    return mapFromItem(item, {item->width() / 2, item->height() / 2});
}

Task<> CurrencyGainEffect::PrewarmAsync(CancellationToken token)
{
    co_await icons->WarmAsync(flyIconPrewarmCount, prewarmPerFrame, token);
    co_await bursts->WarmAsync(impactBurstPrewarmCount, prewarmPerFrame, token);
    logger->Info(QStringLiteral("[Prewarm] CurrencyGainEffect ready (%1 icons, %2 bursts).")
                     .arg(flyIconPrewarmCount)
                     .arg(impactBurstPrewarmCount));
}
