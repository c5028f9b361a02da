/*
 * Keeps the code in one hidden input and reports its changes as digits alone. Changed text is
 * normalised and, if that altered it, written back, which leads through the same handler again;
 * only clean text reaches codeChanged and OnCodeChanged.
 */
#include "ui/onboarding/otp/OtpInputGroup.h"

#include "foundation/text/DigitNormalizer.h"

OtpInputGroup::OtpInputGroup(QQuickItem* parent) : GroupElement(parent)
{
    setAcceptedMouseButtons(Qt::LeftButton);
}

void OtpInputGroup::OnCreated()
{
    masterInput->SetMaximumLength(length);
    typed = masterInput->Changed.Subscribe([this](const QString& value) { OnMasterValueChanged(value); });
}

void OtpInputGroup::OnMasterValueChanged(const QString& value)
{
    const QString digits = DigitNormalizer::DigitsOnly(value);
    if (digits != value)
        return masterInput->SetText(digits); // comes back here with digits alone
    Q_EMIT codeChanged();
    OnCodeChanged.Raise(digits);
}

void OtpInputGroup::Clear()
{
    // Listeners are told of the empty code even when there was no text to remove.
    if (GetCode().isEmpty())
        OnCodeChanged.Raise({});
    else
        masterInput->SetText({});
    masterInput->Focus();
}

void OtpInputGroup::SetInteractable(bool value)
{
    masterInput->SetInteractable(value);
}

void OtpInputGroup::mousePressEvent(QMouseEvent* event)
{
    // Accepted even while the input is disabled, so that the press does not fall through to an
    // item beneath.
    event->accept();
    if (masterInput->IsInteractable())
        masterInput->Focus();
}
