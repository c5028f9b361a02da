/*
 * Declares the panel that shows one card's contract. A Contract value handed to RenderContract
 * carries the match counts, chosen steps and status, and the template reads what follows from it
 * through read-only properties that share one change signal. Six events carry the player's choices
 * outward, from renewing and cancelling to the ways of paying and the sale. The renewal count-up
 * is a tween held by the view, so it has to end no later than the view does.
 */
#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/ImageElement.h"
#include "engine/elements/TextElement.h"
#include "engine/motion/Tween.h"
#include "foundation/widgets/RecoveryBurstEffect.h"
#include "services/cards/PlayerCondition.h"
#include "ui/common/rewards/CurrencyPrizeElement.h"

/// How long he still plays for the club, as a sheet of paper; below it, what he would bring.
class PlayerCardDetailContractTabView : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(VisualElement, warningRoot)
    ELEMENT(TextElement, warningText)
    ELEMENT(ImageElement, warningIcon)
    ELEMENT(TextElement, matchesRemainingText)
    ELEMENT(ButtonElement, renewButton)
    ELEMENT(RecoveryBurstEffect, renewedBurst)
    ELEMENT(VisualElement, confirmRoot)
    ELEMENT(ButtonElement, cancelButton)
    ELEMENT(ButtonElement, adButton)
    ELEMENT(ButtonElement, spendButton)
    ELEMENT(TextElement, spendCostText)
    ELEMENT(ButtonElement, bigSpendButton)
    ELEMENT(TextElement, bigSpendCostText)
    ELEMENT(VisualElement, saleRoot)
    ELEMENT(ButtonElement, sellButton)
    ELEMENT(CurrencyPrizeElement, sellPrice)
    Q_PROPERTY(QString expiringIcon MEMBER expiringIcon REQUIRED)
    Q_PROPERTY(QString expiredIcon MEMBER expiredIcon REQUIRED)
    Q_PROPERTY(QString retiredIcon MEMBER retiredIcon REQUIRED)
    Q_PROPERTY(QColor healthyColor MEMBER healthyColor)
    Q_PROPERTY(QColor expiringColor MEMBER expiringColor)
    Q_PROPERTY(QColor expiredColor MEMBER expiredColor)
    Q_PROPERTY(QColor retiredColor MEMBER retiredColor)
    Q_PROPERTY(QColor normalColor MEMBER normalColor)
    Q_PROPERTY(double countUpDelay MEMBER countUpDelay)
    Q_PROPERTY(double countUpDuration MEMBER countUpDuration)
    // For the template: what stands on the button, and how grave the warning is.
    Q_PROPERTY(QString renewCaption READ RenewCaption NOTIFY contractChanged)
    Q_PROPERTY(int steps READ Steps NOTIFY contractChanged)
    Q_PROPERTY(bool retired READ IsRetired NOTIFY contractChanged)
    Q_PROPERTY(bool expired READ IsExpired NOTIFY contractChanged)
public:
    // Passed as one value, so counts, steps and status belong to the same moment. The defaults
    // describe a healthy contract: no steps chosen, not retired, status Ok.
    struct Contract
    {
        int MatchesRemaining = 0;
        int Preview = 0; // with the steps that are chosen
        int Steps = 0;
        bool IsRetired = false;
        ContractStatus Status = ContractStatus::Ok;
    };

    explicit PlayerCardDetailContractTabView(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    // A tween still running would go on calling into a destroyed view, so it is killed first.
    ~PlayerCardDetailContractTabView() override { countUp.Kill(); }

    Event<> RenewClicked;
    Event<> CancelClicked;
    Event<> AdClicked;
    Event<> SpendClicked;
    Event<> BigSpendClicked;
    Event<> SellClicked;

    /// Nothing is known of the contract yet.
    void Clear();
    void RenderContract(const Contract& value);
    void RenderConfirmRow(int chosenSteps, int cost);
    void SetCostAffordable(bool isAffordable);
    void SetSpendInteractable(bool value);
    /// Counts from the matches that he had before.
    void PlayRenewed(int matchesBefore);
    void StopRenewed();

Q_SIGNALS:
    void contractChanged();
    /// He has signed.
    void renewed();

protected:
    void OnCreated() override;

private:
    void RenderWarning();
    QColor ColorOf(const Contract& value) const;
    QString RenewCaption() const;
    // Read by the template through the steps property, which is re-read only on contractChanged. A
    // change to contract without that signal leaves the template with the old value.
    int Steps() const { return contract.Steps; }
    bool IsRetired() const { return contract.IsRetired; }
    // Expiry comes from Status while retirement is a flag of its own, so both can be true at once:
    // Status Expired with IsRetired set makes the template see both.
    bool IsExpired() const { return contract.Status == ContractStatus::Expired; }

    QString expiringIcon;
    QString expiredIcon;
    QString retiredIcon;
    // These colours are defaults that the template may override. Their properties have no change
    // signal, so a binding to them does not follow a later change.
    QColor healthyColor = QColor::fromRgbF(0.17f, 0.85f, 0.4f);
    QColor expiringColor = QColor::fromRgbF(0.98039216f, 0.7647059f, 0);
    QColor expiredColor = QColor::fromRgbF(0.98039216f, 0, 0);
    QColor retiredColor = Qt::white;
    QColor normalColor = Qt::white;
    double countUpDelay = 0.35;
    double countUpDuration = 0.45;
    Contract contract;
    // Kept as a member so that a count under way can be stopped from outside the call that began
    // it.
    Tween countUp;
    Subscriptions clicks;
};
