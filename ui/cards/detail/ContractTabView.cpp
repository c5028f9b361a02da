/*
 * Draws the contract that the presenter hands over and passes button clicks back as events.
 * RenderContract stores the values and writes number, colour and warning from them,
 * RenderConfirmRow chooses the ways to pay, and PlayRenewed runs the number up to the stored
 * preview. The count-up and the plain render write the same text, so each stops the running count
 * before it writes.
 */
#include "ui/cards/detail/ContractTabView.h"

#include "engine/text/Isolate.h"

void PlayerCardDetailContractTabView::OnCreated()
{
    const std::pair<ButtonElement*, Event<>*> buttons[] = {
        {renewButton, &RenewClicked}, {cancelButton, &CancelClicked},     {adButton, &AdClicked},
        {spendButton, &SpendClicked}, {bigSpendButton, &BigSpendClicked}, {sellButton, &SellClicked}};
    // The event pointer is copied, since the loop's own variable is gone by the time of a click.
    for (const auto& [button, event] : buttons)
        clicks += button->Clicked.Subscribe([event = event] { event->Raise(); });
    Clear();
}

void PlayerCardDetailContractTabView::Clear()
{
    // Ends the count first, or it could write a number into the text emptied below.
    StopRenewed();
    contract = {};
    Q_EMIT contractChanged();
    matchesRemainingText->SetText({});
    renewButton->SetInteractable(false);
    warningRoot->SetActive(false);
    SetSpendInteractable(true);
    RenderConfirmRow(0, 0);
}

void PlayerCardDetailContractTabView::RenderContract(const Contract& value)
{
    countUp.Kill();
    contract = value;
    Q_EMIT contractChanged();
    matchesRemainingText->SetText(QString::number(contract.Preview));
    matchesRemainingText->SetColor(ColorOf(contract));
    renewButton->SetInteractable(!contract.IsRetired);
    RenderWarning();
}

QColor PlayerCardDetailContractTabView::ColorOf(const Contract& value) const
{
    // Chosen steps come before retirement and status, as the number shown is then the preview.
    if (value.Steps > 0)
        return healthyColor;
    if (value.IsRetired)
        return retiredColor;
    return value.Status == ContractStatus::Expiring  ? expiringColor
           : value.Status == ContractStatus::Expired ? expiredColor
                                                     : normalColor;
}

QString PlayerCardDetailContractTabView::RenewCaption() const
{
    // With 7 matches left and a preview of 17 the caption reads +10.
    return contract.Steps < 1 ? QStringLiteral("تمدید قرارداد")
                              : Isolate(QStringLiteral("+%1").arg(contract.Preview - contract.MatchesRemaining));
}

void PlayerCardDetailContractTabView::RenderWarning()
{
    // Retirement is asked separately, because the presenter reports a retired man's status as Ok.
    const bool isShown = contract.IsRetired || contract.Status != ContractStatus::Ok;
    warningRoot->SetActive(isShown);
    if (!isShown)
        return;
    warningText->SetText(contract.IsRetired ? QStringLiteral("این بازیکن بازنشسته شده و نمی‌توانید قرارداد او را "
                                                             "تمدید کنید")
                         : IsExpired() ? QStringLiteral("قرارداد این بازیکن تمام شده")
                                       : QStringLiteral("قرارداد این بازیکن نزدیک به اتمام است"));
    warningIcon->SetSource(contract.IsRetired ? retiredIcon : IsExpired() ? expiredIcon : expiringIcon);
}

void PlayerCardDetailContractTabView::RenderConfirmRow(int chosenSteps, int cost)
{
    confirmRoot->SetActive(chosenSteps > 0);
    // One step can be paid by advert or by money; from two on only the big button is left.
    adButton->SetActive(chosenSteps == 1);
    spendButton->SetActive(chosenSteps == 1);
    bigSpendButton->SetActive(chosenSteps > 1);
    for (TextElement* text : {spendCostText, bigSpendCostText})
        text->SetText(QString::number(cost));
}

void PlayerCardDetailContractTabView::SetCostAffordable(bool isAffordable)
{
    for (TextElement* text : {spendCostText, bigSpendCostText})
        text->SetColor(isAffordable ? Qt::white : Qt::red);
}

void PlayerCardDetailContractTabView::SetSpendInteractable(bool value)
{
    for (ButtonElement* button : {spendButton, bigSpendButton, adButton})
        button->SetInteractable(value);
}

void PlayerCardDetailContractTabView::PlayRenewed(int matchesBefore)
{
    renewedBurst->Play();
    countUp.Kill();
    matchesRemainingText->SetText(QString::number(matchesBefore));
    matchesRemainingText->SetColor(healthyColor);
    // From 3 to a preview of 13 the number runs in the healthy colour; the colour to return to is
    // worked out now, from the contract as drawn.
    countUp = Tween::Integer(matchesBefore, contract.Preview, countUpDuration,
                             [this](int now) { matchesRemainingText->SetText(QString::number(now)); })
                  .SetDelay(countUpDelay)
                  .SetEase(QEasingCurve::OutCubic)
                  .OnComplete([this, rest = ColorOf(contract)] {
                      matchesRemainingText->SetColor(rest);
                      Q_EMIT renewed();
                  })
                  .SetLink(this);
}

void PlayerCardDetailContractTabView::StopRenewed()
{
    renewedBurst->Stop();
    // Complete rather than Kill, so that the number is not left halfway.
    countUp.Complete();
}
