#include "ui/currency/CurrencySection.h"

#include "foundation/time/UnixTime.h"

#include <cmath>

void CurrencySectionView::Apply(const CurrencyAmount& amount)
{
    icon->SetSource(definition.Icon);
    ApplyValue(amount.Value);
    if (definition.ShowMax && amount.Max && maxText)
        maxText->SetText(CurrencyFormatter::Format(*amount.Max, definition.FormatStyle));
}

void CurrencySectionView::ApplyValue(qint64 target)
{
    told = target;
    if (holds > 0)
        return;
    if (hasValue && countDuration > 0)
        return TweenTo(target, countDuration, QEasingCurve::OutCubic);
    hasValue = true;
    ShowValue(target);
}

void CurrencySectionView::TweenTo(qint64 target, double duration, Ease ease)
{
    valueTween.Kill();
    if (target == displayedValue)
        return ShowValue(target);
    const qint64 from = displayedValue;
    valueTween = Tween::Float(0, 1, duration, [this, from, target](const double& part) {
        ShowValue(part >= 1 ? target : from + qint64(std::llround((double(target) - double(from)) * part)));
    });
    valueTween.SetEase(ease).SetLink(this);
}

void CurrencySectionView::ShowValue(qint64 value)
{
    displayedValue = value;
    valueText->SetText(CurrencyFormatter::Format(value, definition.FormatStyle));
}

void CurrencySectionView::AnimateGainStep(qint64 target, double duration, Ease ease)
{
    hasValue = true;
    TweenTo(target, duration, ease);
}

BalanceHold CurrencySectionView::Hold()
{
    ++holds;
    return BalanceHold(std::shared_ptr<const void>(this, [section = QPointer(this)](const void*) {
        if (section)
            section->EndHold();
    }));
}

void CurrencySectionView::EndHold()
{
    if (--holds < 1 && told)
        ApplyValue(*told);
}

std::optional<qint64> RegenCurrencySectionView::SecondsToNext() const
{
    return RegenClock::SecondsToNext(last.NextRegenAtUtcMs, UnixTime::NowMs());
}

bool RegenCurrencySectionView::IsDue() const
{
    return last.NextRegenAtUtcMs && UnixTime::RemainingMs(*last.NextRegenAtUtcMs) < 1;
}

void RegenCurrencySectionView::Apply(const CurrencyAmount& amount)
{
    CurrencySectionView::Apply(amount);
    last = amount;
    // A point that was due on arrival is the server's to grant, whose clock may be behind; asking again at once would
    // go on until it has.
    asksFrom = IsDue() ? FrameLoop::Current().RealTime() + ASK_AGAIN_SECONDS : 0;
    UpdateTimer();
}

void RegenCurrencySectionView::UpdateTimer()
{
    const std::optional<qint64> seconds = SecondsToNext();
    timerContainer->SetActive(seconds || !hideTimerWhenFull);
    timerText->SetText(seconds ? CountdownFormatter::Format(*seconds) : fullText);
    const double now = FrameLoop::Current().RealTime();
    if (!IsDue() || now < asksFrom)
        return;
    asksFrom = now + ASK_AGAIN_SECONDS;
    RegenElapsed.Raise();
}
