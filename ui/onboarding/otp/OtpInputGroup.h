#pragma once

#include "doors/PhoneLogin.h"
#include "engine/elements/InputElements.h"

/// Boxes that show one digit each, filled from one hidden input: a tap on any of them opens the number pad. Persian
/// digits and pasted texts are welcome.
class OtpInputGroup : public GroupElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(InputElement* masterInput MEMBER masterInput REQUIRED)
    Q_PROPERTY(QString code READ GetCode NOTIFY codeChanged)
public:
    static constexpr int length = OtpVerificationPageDataModel::DIGITS;

    explicit OtpInputGroup(QQuickItem* parent = nullptr);

    Event<const QString&> OnCodeChanged;

    QString GetCode() const { return masterInput ? masterInput->Text() : QString(); }
    void Clear();
    void SetInteractable(bool value);

Q_SIGNALS:
    void codeChanged();

protected:
    void OnCreated() override;
    void mousePressEvent(QMouseEvent* event) override;

private:
    void OnMasterValueChanged(const QString& value);

    InputElement* masterInput = nullptr;
    Subscription typed;
};
