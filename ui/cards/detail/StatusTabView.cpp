/*
 * Draws the stamina bar, injury, warnings and prices from values handed to it, and passes button
 * clicks on as events. It decides nothing about payment. Fields read by the template are set first
 * and then announced together through queueChanged. The bar is moved by a single tween, which the
 * ordinary fill and the recovery animation take over from each other, with staminaTarget
 * remembering where it is heading.
 */
#include "ui/cards/detail/StatusTabView.h"

#include "engine/text/Isolate.h"

#include <cmath>

namespace {
QColor PriceColor(bool isAffordable)
{
    return isAffordable ? Qt::white : Qt::red;
}

double Share(int part, int whole)
{
    // The part is made a double before dividing, or whole numbers would lose the fraction. 30 of
    // 40 gives 0.75, 50 of 40 is held at 1, and a whole below 1 gives 0.
    return whole < 1 ? 0 : std::clamp(double(part) / whole, 0.0, 1.0);
}
}

int PlayerCardDetailStatusTabView::Percent(int part, int whole)
{
    // Unlike Share this isn't capped: 50 of 40 gives 125. A whole below 1 gives 0 here, whereas
    // the presenter's own percentage gives 100.
    return whole < 1 ? 0 : int(std::nearbyint(float(part) / float(whole) * 100.0F));
}

QString PlayerCardDetailStatusTabView::ActionText(int units)
{
    return units < 1 ? QStringLiteral("بهبود سریع") : Isolate(QStringLiteral("+%1").arg(units));
}

void PlayerCardDetailStatusTabView::OnCreated()
{
    const std::pair<ButtonElement*, Event<>*> buttons[] = {{staminaActionButton, &StaminaActionClicked},
                                                           {healthActionButton, &HealthActionClicked},
                                                           {cancelButton, &CancelClicked},
                                                           {adButton, &AdClicked},
                                                           {spendButton, &SpendClicked},
                                                           {bigSpendButton, &BigSpendClicked}};
    // The event pointer is copied into the handler, which outlives this loop and its local table.
    for (const auto& [button, event] : buttons)
        clicks += button->Clicked.Subscribe([event = event] { event->Raise(); });
    // The ban text never changes, so it is set once and RenderBan only shows or hides it.
    banWarningTxt->SetText(QStringLiteral("این بازیکن کارت قرمز دارد و <color=#EC2E1A>نمی‌تواند</color> بازی بعدی در "
                                          "ترکیب باشد"));
    Clear();
}

void PlayerCardDetailStatusTabView::Clear()
{
    StopRecoveryBursts();
    // The tween must stop before the bar is set to 0, or its next step would write over that.
    staminaTween.Kill();
    // The target goes back together with the bar. If it stayed at 0.6 and the next card also had
    // 0.6, FillStaminaTo would see no change and leave the bar empty.
    staminaTarget = 0;
    staminaSteps = healUnits = 0;
    injury = PlayerInjuryLevel::None;
    Q_EMIT queueChanged();
    staminaBar->SetColor(highEnergyColor);
    healthIcon->SetTint(healthyIconColor);
    staminaBar->SetValue(0);
    staminaBar->SetGain(0);
    for (TextElement* text : {staminaStateTxt, staminaPercentTxt, healthStateTxt})
        text->SetText({});
    // The stamina panel itself isn't in this list; SetStaminaAvailable alone decides on it.
    for (VisualElement* part : std::initializer_list<VisualElement*>{
             staminaBarOutline, staminaRecoveryRoot, staminaActionButton, healthIcon, healthRecoveryRoot,
             healthActionButton, confirmRoot, adButton, spendButton, bigSpendButton, warningRoot, banWarningRoot})
        part->SetActive(false);
    // A payment for the former card may have left the buttons switched off.
    SetSpendInteractable(true);
}

// Energy

void PlayerCardDetailStatusTabView::RenderStamina(const Stamina& value)
{
    // The text already counts the queued steps: 40 now and 65 in the preview, of 100, reads 65%.
    // The larger is taken because the preview is capped at the maximum and could fall below a
    // current value above it.
    staminaPercentTxt->SetText(
        Isolate(QStringLiteral("%1%").arg(Percent(std::max(value.Preview, value.Current), value.Max))));
    staminaStateTxt->SetText(value.StateText);
    FillStaminaTo(Share(value.Current, value.Max));
    const EnergyBarPalette palette{highEnergyColor, midEnergyColor, lowEnergyColor};
    staminaBar->SetColor(palette.ColorFor(value.Band));
    staminaBarOutline->SetActive(value.Band == EnergyBand::High);
    // The bar stays filled to the current value, and the gain marks how far the queued steps would
    // take it. With nothing to gain it is 0.
    staminaBar->SetGain(value.Current < value.Preview ? Share(value.Preview, value.Max) : 0);
    const bool isTired = value.Current < value.Max;
    staminaRecoveryRoot->SetActive(isTired);
    staminaRecoveryTxt->SetText(value.RecoveryText);
    staminaActionButton->SetActive(isTired);
    staminaSteps = value.Steps;
    Q_EMIT queueChanged();
}

void PlayerCardDetailStatusTabView::FillStaminaTo(double share)
{
    // Exact comparison is enough, as the same numbers give the same share. Returning here also
    // leaves a recovery fill running undisturbed.
    if (share == staminaTarget)
        return; // The countdown draws it anew each second.
    staminaTarget = share;
    staminaTween.Kill();
    // Starting from the value now shown lets an interrupted fill go on without a jump.
    staminaTween = Tween::Float(staminaBar->Value(), share, staminaTweenDuration,
                                [this](double now) { staminaBar->SetValue(now); })
                       .SetEase(QEasingCurve::OutExpo)
                       .SetLink(this);
}

void PlayerCardDetailStatusTabView::PlayStaminaRecovered()
{
    // Needs RenderStamina to have run with the new stamina, as that sets the target. The burst
    // spans from the bar's present value to it.
    staminaRecoveredBurst->Play(staminaBar->Value(), staminaTarget);
    // The ordinary fill begun by that drawing is replaced by a delayed one, so that the burst is
    // seen first.
    staminaTween.Kill();
    staminaTween = Tween::Float(staminaBar->Value(), staminaTarget, staminaRecoveredFillDuration,
                                [this](double now) { staminaBar->SetValue(now); })
                       .SetDelay(staminaRecoveredFillDelay)
                       .SetEase(QEasingCurve::OutCubic)
                       .SetLink(this);
}

void PlayerCardDetailStatusTabView::StopRecoveryBursts()
{
    staminaRecoveredBurst->Stop();
    healthRecoveredBurst->Stop();
}

// Health

void PlayerCardDetailStatusTabView::RenderHealth(PlayerInjuryLevel level, const QString& recoveryText, int units)
{
    struct Look
    {
        QString text, icon;
        QColor color;
    };
    // The rows are indexed by the injury level, so their order must follow the enum, and a new
    // level needs a row here.
    const Look looks[] = {{QStringLiteral("سلامت کامل"), healthyIconSprite, healthyIconColor},
                          {QStringLiteral("مصدومیت جزئی"), minorInjurySprite, minorInjuryColor},
                          {QStringLiteral("مصدومیت جدی"), severeInjurySprite, severeInjuryColor}};
    const Look& look = looks[std::size_t(level)];
    healthStateTxt->SetText(look.text);
    healthIcon->SetActive(true);
    healthIcon->SetSource(look.icon);
    healthIcon->SetTint(look.color);
    // The level is stored before IsInjured is asked below; otherwise the recovery line and button
    // would follow the previous one.
    injury = level;
    healUnits = units;
    healthRecoveryRoot->SetActive(IsInjured());
    healthRecoveryTxt->SetText(recoveryText);
    healthActionButton->SetActive(IsInjured());
    Q_EMIT queueChanged();
}

// Warnings

void PlayerCardDetailStatusTabView::RenderWarning(StatusTabWarning warning)
{
    warningRoot->SetActive(warning != StatusTabWarning::None);
    if (warning == StatusTabWarning::MinorInjury)
    {
        warningTxt->SetText(QStringLiteral("این بازیکن اگر بازی کند به احتمال زیاد شدیدا مصدوم "
                                           "می‌شود"));
        warningIcon->SetSource(minorInjurySprite);
    }
    else if (warning == StatusTabWarning::SevereInjury)
    {
        warningTxt->SetText(QStringLiteral(
            "این بازیکن مصدومیت جدی دارد و نمی‌تواند بازی کند"));
        warningIcon->SetSource(severeInjurySprite);
    }
    else
    {
        // This branch also runs for no warning at all, where the text stays unseen because the
        // root is hidden.
        warningTxt->SetText(QStringLiteral("این بازیکن خسته است و احتمال مصدومیت او بالاست"));
        warningIcon->SetSource(warningDangerSprite);
    }
}

// What it costs

void PlayerCardDetailStatusTabView::RenderConfirmRow(bool isVisible, bool isAdAvailable, int staminaCost,
                                                     int healthCost, const CurrencyCatalog& currencies)
{
    confirmRoot->SetActive(isVisible);
    // Either the advert and small pay button stand side by side, or the big pay button stands
    // alone.
    adButton->SetActive(isVisible && isAdAvailable);
    spendButton->SetActive(isVisible && isAdAvailable);
    bigSpendButton->SetActive(isVisible && !isAdAvailable);
    staminaCostRoot->SetActive(staminaCost > 0);
    healthCostRoot->SetActive(healthCost > 0);
    staminaCostTxt->SetText(QString::number(staminaCost));
    healthCostTxt->SetText(QString::number(healthCost));
    // The small button has room for one price: stamina if any is queued, otherwise health. It is
    // shown only when a single unit is queued, so no second price is left out.
    isStaminaFirst = staminaCost > 0;
    spendCostTxt->SetText(QString::number(isStaminaFirst ? staminaCost : healthCost));
    // If the catalog doesn't know the currency, the former icon stays.
    if (const auto* currency = currencies.TryGet(isStaminaFirst ? CurrencyKey::Stamina : CurrencyKey::Health))
        spendCostIcon->SetSource(currency->Icon);
}

void PlayerCardDetailStatusTabView::SetStaminaCostAffordable(bool value)
{
    staminaCostTxt->SetColor(PriceColor(value));
    // The small button takes this colour only while it names the stamina price;
    // SetHealthCostAffordable covers the other case.
    if (isStaminaFirst)
        spendCostTxt->SetColor(PriceColor(value));
}

void PlayerCardDetailStatusTabView::SetHealthCostAffordable(bool value)
{
    healthCostTxt->SetColor(PriceColor(value));
    if (!isStaminaFirst)
        spendCostTxt->SetColor(PriceColor(value));
}

void PlayerCardDetailStatusTabView::SetSpendInteractable(bool value)
{
    for (ButtonElement* button : {adButton, spendButton, bigSpendButton})
        button->SetInteractable(value);
}
