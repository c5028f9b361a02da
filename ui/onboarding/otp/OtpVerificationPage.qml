import QtQuick
import Engine
import Screens.Onboarding

OtpVerificationPageView {
    otpInputGroup: boxes
    confirmButton: confirm
    errorLabel: error
    phoneLabel: phone
    backButton: back
    timerPanel: timer
    timerText: countdown
    resendButton: resend
    successLabel: success

    PageBackground {}
    IconButton {
        id: back
        symbol: "back"
        anchors { left: parent.left; top: parent.top; margins: Theme.margin }
    }
    OnboardingCard {
        icon: "envelope"
        title: "کد تأیید"
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: Theme.gap
            Caption { text: "کد چهار رقمی فرستاده شد به"; color: Theme.textSoft }
            Caption { id: phone; weight: Font.Bold }
        }
        OtpBoxes { id: boxes; width: parent.width }
        Caption { id: error; width: parent.width; align: Text.AlignHCenter; wrap: Text.WordWrap; color: Theme.danger; active: false }
        Item {
            width: parent.width
            height: 150
            GroupElement {
                id: timer
                anchors.fill: parent
                Row {
                    anchors.centerIn: parent
                    spacing: Theme.gap
                    Icon { name: "time"; size: 64; tint: Theme.accent; anchors.verticalCenter: parent.verticalCenter }
                    Caption { text: "ارسال دوباره تا"; color: Theme.textSoft; anchors.verticalCenter: parent.verticalCenter }
                    Caption { id: countdown; weight: Font.Bold; color: Theme.accent; anchors.verticalCenter: parent.verticalCenter }
                }
            }
            SecondaryButton { id: resend; anchors.centerIn: parent; caption: "ارسال دوبارهٔ کد"; icon: "repeat"; active: false }
            Caption { id: success; anchors.centerIn: parent; color: Theme.pitchLight; active: false }
        }
        PrimaryButton { id: confirm; width: parent.width; caption: "تأیید" }
    }
}
