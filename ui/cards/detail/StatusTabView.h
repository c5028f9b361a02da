/*
 * Declares the view of the status tab: the elements it fills, the looks a template can set, the
 * click events it raises and the drawing methods the presenter calls. The presenter clears it for
 * each card, then draws stamina, health, the confirm row and warnings in turn. Queue sizes and
 * injury are kept here only so that the template can read them, and one signal tells it to read
 * them again.
 */
#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/ImageElement.h"
#include "engine/elements/TextElement.h"
#include "engine/motion/Tween.h"
#include "foundation/widgets/RecoveryBurstEffect.h"
#include "services/currency/Currency.h"
#include "ui/cards/detail/CardBarElement.h"
#include "ui/common/EnergyBarPalette.h"

// Which one warning is shown. There is room for a single one, so whoever picks the value decides
// what goes first.
enum class StatusTabWarning
{
    None = 0,
    Exhausted = 1,
    MinorInjury = 2,
    SevereInjury = 3,
};

/// How he feels: energy and health, what helps at once, and what that costs.
class PlayerCardDetailStatusTabView : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(VisualElement, warningRoot)
    ELEMENT(TextElement, warningTxt)
    ELEMENT(ImageElement, warningIcon)
    ELEMENT(VisualElement, banWarningRoot)
    ELEMENT(TextElement, banWarningTxt)
    ELEMENT(VisualElement, staminaPanelRoot)
    ELEMENT(TextElement, staminaStateTxt)
    ELEMENT(CardBarElement, staminaBar)
    ELEMENT(VisualElement, staminaBarOutline)
    ELEMENT(TextElement, staminaPercentTxt)
    ELEMENT(VisualElement, staminaRecoveryRoot)
    ELEMENT(TextElement, staminaRecoveryTxt)
    ELEMENT(ButtonElement, staminaActionButton)
    ELEMENT(RecoveryBurstEffect, staminaRecoveredBurst)
    ELEMENT(TextElement, healthStateTxt)
    ELEMENT(ImageElement, healthIcon)
    ELEMENT(VisualElement, healthRecoveryRoot)
    ELEMENT(TextElement, healthRecoveryTxt)
    ELEMENT(ButtonElement, healthActionButton)
    ELEMENT(RecoveryBurstEffect, healthRecoveredBurst)
    ELEMENT(VisualElement, confirmRoot)
    ELEMENT(ButtonElement, cancelButton)
    ELEMENT(ButtonElement, adButton)
    ELEMENT(ButtonElement, spendButton)
    ELEMENT(ButtonElement, bigSpendButton)
    ELEMENT(TextElement, spendCostTxt)
    ELEMENT(ImageElement, spendCostIcon)
    ELEMENT(VisualElement, staminaCostRoot)
    ELEMENT(TextElement, staminaCostTxt)
    ELEMENT(VisualElement, healthCostRoot)
    ELEMENT(TextElement, healthCostTxt)
    Q_PROPERTY(QString warningDangerSprite MEMBER warningDangerSprite REQUIRED)
    Q_PROPERTY(QString healthyIconSprite MEMBER healthyIconSprite REQUIRED)
    Q_PROPERTY(QString minorInjurySprite MEMBER minorInjurySprite REQUIRED)
    Q_PROPERTY(QString severeInjurySprite MEMBER severeInjurySprite REQUIRED)
    Q_PROPERTY(QColor healthyIconColor MEMBER healthyIconColor)
    Q_PROPERTY(QColor minorInjuryColor MEMBER minorInjuryColor)
    Q_PROPERTY(QColor severeInjuryColor MEMBER severeInjuryColor)
    Q_PROPERTY(QColor highEnergyColor MEMBER highEnergyColor)
    Q_PROPERTY(QColor midEnergyColor MEMBER midEnergyColor)
    Q_PROPERTY(QColor lowEnergyColor MEMBER lowEnergyColor)
    Q_PROPERTY(double staminaTweenDuration MEMBER staminaTweenDuration)
    Q_PROPERTY(double staminaRecoveredFillDelay MEMBER staminaRecoveredFillDelay)
    Q_PROPERTY(double staminaRecoveredFillDuration MEMBER staminaRecoveredFillDuration)
    // For the template: what waits for payment, what stands on the buttons for it, and how badly he is hurt.
    Q_PROPERTY(int staminaSteps READ StaminaSteps NOTIFY queueChanged)
    Q_PROPERTY(int healUnits READ HealUnits NOTIFY queueChanged)
    Q_PROPERTY(QString staminaActionText READ StaminaActionText NOTIFY queueChanged)
    Q_PROPERTY(QString healthActionText READ HealthActionText NOTIFY queueChanged)
    Q_PROPERTY(bool severe READ IsSevere NOTIFY queueChanged)
    Q_PROPERTY(bool injured READ IsInjured NOTIFY queueChanged)
public:
    explicit PlayerCardDetailStatusTabView(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    // The tween's callback writes to this view's bar, so it must not outlive the view.
    ~PlayerCardDetailStatusTabView() override { staminaTween.Kill(); }

    // Raised by the buttons wired in OnCreated. The two pay buttons have an event each, though the
    // presenter treats both alike.
    Event<> StaminaActionClicked;
    Event<> HealthActionClicked;
    Event<> CancelClicked;
    Event<> AdClicked;
    Event<> SpendClicked;
    Event<> BigSpendClicked;

    // One drawing of the energy panel. Amounts are stamina points, not percentages; the view works
    // out shares from Current, Preview and Max.
    struct Stamina
    {
        int Current = 0;
        int Max = 0;
        int Preview = 0; // with the steps that wait for payment
        // Becomes the "+2" on the action button; with 0 the button shows its ordinary label.
        int Steps = 0;
        QString StateText;
        QString RecoveryText;
        EnergyBand Band = EnergyBand::High;
    };
    void RenderStamina(const Stamina& value);
    void RenderHealth(PlayerInjuryLevel level, const QString& recoveryText, int units);
    // With isAdAvailable the advert and the small pay button appear, without it the big one. A
    // cost of 0 hides its price.
    void RenderConfirmRow(bool isVisible, bool isAdAvailable, int staminaCost, int healthCost,
                          const CurrencyCatalog& currencies);
    void RenderWarning(StatusTabWarning warning);
    void RenderBan(bool isBanned) { banWarningRoot->SetActive(isBanned); }
    // Clear leaves this panel as it is, so the choice holds until it is set again.
    void SetStaminaAvailable(bool value) { staminaPanelRoot->SetActive(value); }
    // Call after RenderConfirmRow, which settles whether the small button names this price and so
    // takes its colour.
    void SetStaminaCostAffordable(bool value);
    void SetHealthCostAffordable(bool value);
    // Covers the advert and both pay buttons, but not cancel or the two action buttons.
    void SetSpendInteractable(bool value);
    /// Nothing is known of him yet.
    void Clear();
    // Call after RenderStamina has been given the recovered value; it animates towards the target
    // set there.
    void PlayStaminaRecovered();
    void PlayHealthRecovered() { healthRecoveredBurst->Play(); }
    void StopRecoveryBursts();

    /// Halves go to the even neighbour.
    static int Percent(int part, int whole);

Q_SIGNALS:
    // One signal serves all six template properties. It must follow the change of the fields,
    // since the template reads them when it arrives.
    void queueChanged();

protected:
    void OnCreated() override;

private:
    int StaminaSteps() const { return staminaSteps; }
    int HealUnits() const { return healUnits; }
    static QString ActionText(int units);
    QString StaminaActionText() const { return ActionText(staminaSteps); }
    QString HealthActionText() const { return ActionText(healUnits); }
    bool IsSevere() const { return injury == PlayerInjuryLevel::Severe; }
    bool IsInjured() const { return injury != PlayerInjuryLevel::None; }
    // Share runs from 0 to 1. The same share as last time does nothing.
    void FillStaminaTo(double share);

    // The sprites have no default and are required from the template, while colours and durations
    // below may be left out.
    QString warningDangerSprite;
    QString healthyIconSprite;
    QString minorInjurySprite;
    QString severeInjurySprite;
    QColor healthyIconColor = QColor::fromRgbF(0.17f, 0.76f, 0.4f);
    QColor minorInjuryColor = QColor::fromRgbF(1, 0.79f, 0.24f);
    QColor severeInjuryColor = QColor::fromRgbF(0.9f, 0.25f, 0.22f);
    // The three energy colours start from the shared palette. RenderStamina builds its palette
    // from these fields, so what the template sets here wins.
    QColor highEnergyColor = EnergyBarPalette().high;
    QColor midEnergyColor = EnergyBarPalette().mid;
    QColor lowEnergyColor = EnergyBarPalette().low;
    double staminaTweenDuration = 0.35;
    // The recovered fill waits 0.3 and then runs for 0.5, so by default the bar arrives 0.8 after
    // the burst begins.
    double staminaRecoveredFillDelay = 0.3;
    double staminaRecoveredFillDuration = 0.5;
    int staminaSteps = 0;
    int healUnits = 0;
    // Drives both the severe and injured properties; a severe injury counts as injured too.
    PlayerInjuryLevel injury = PlayerInjuryLevel::None;
    bool isStaminaFirst = true; // of the two prices, the one that the small button names
    // Where the bar is heading, from 0 to 1, not what it shows at the moment; the two differ while
    // a tween runs.
    double staminaTarget = 0;
    // Shared by both kinds of fill: the old one is killed before a new one starts, so two never
    // pull at the bar together.
    Tween staminaTween;
    Subscriptions clicks;
};
