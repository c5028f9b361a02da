/*
 * Shows one balance as text and counts towards new values. ApplyValue remembers what it was told
 * and shows nothing while a hold is open; AnimateGainStep goes around that, so gains can count up
 * meanwhile. The regenerating kind adds a countdown.
 */
#include "ui/currency/CurrencySection.h"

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
    // The first value appears at once, as there is nothing to count from.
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
        // Halfway from 100 to 250 shows 175. The end uses target itself, because doubles lose
        // exactness above 2^53.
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
    // The pointer does not own the section; its deleter runs when the last copy goes, and QPointer
    // covers a section deleted before that.
    return BalanceHold(std::shared_ptr<const void>(this, [section = QPointer(this)](const void*) {
        if (section)
            section->EndHold();
    }));
}

void CurrencySectionView::EndHold()
{
    // Of the values told during the holds, only the latest is applied.
    if (--holds < 1 && told)
        ApplyValue(*told);
}

std::optional<qint64> RegenCurrencySectionView::SecondsToNext() const
{
    return RegenClock::SecondsToNext(last.NextRegenAtUtcMs, UnixTime::NowMs());
}

void RegenCurrencySectionView::Apply(const CurrencyAmount& amount)
{
    CurrencySectionView::Apply(amount);
    // UpdateTimer reads last, so it must be set first.
    last = amount;
    UpdateTimer();
}

void RegenCurrencySectionView::UpdateTimer()
{
    const std::optional<qint64> seconds = SecondsToNext();
    timerContainer->SetActive(seconds || !hideTimerWhenFull);
    timerText->SetText(seconds ? CountdownFormatter::Format(*seconds) : fullText);
    // The header answers this by refreshing from the source.
    if (nextPoint.IsTimeToAsk(last.NextRegenAtUtcMs.value_or(0)))
        RegenElapsed.Raise();
}
