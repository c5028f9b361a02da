import QtQuick
import Engine
import Screens.Onboarding

OtpVerificationPageView {
    otpInputGroup: boxes
    confirmButton: confirm
    errorLabel: error
    phoneLabel: phone
    backButton: page.backButton
    timerPanel: timer
    timerText: countdown
    resendButton: resend
    successLabel: success

    OnboardingCard {
        id: page
        title: "کد تایید"
        reason: "کد چهاررقمی رفت به"
        beside: ImageElement { source: ":/heroes/message.svg"; fit: ImageElement.Inside; anchors.fill: parent }
        Caption { id: phone; size: 76; weight: Font.Black; anchors.horizontalCenter: parent.horizontalCenter }
        OtpBoxes { id: boxes; width: parent.width; wrong: error.active }
        Caption { id: error; width: parent.width; align: Text.AlignHCenter; wrap: Text.WordWrap; color: Theme.dangerText; weight: Font.Bold; active: false }
        MainButton { id: confirm; width: parent.width; height: 210; size: 84; caption: "تایید" }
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
                    Caption { text: "تا ارسال دوباره"; color: Theme.textOnBlue; anchors.verticalCenter: parent.verticalCenter }
                    Caption { id: countdown; size: Theme.heading; weight: Font.Black; color: Theme.accent; anchors.verticalCenter: parent.verticalCenter }
                }
            }
            SecondaryButton { id: resend; anchors.centerIn: parent; caption: "ارسال دوبارهٔ کد"; icon: "repeat"; active: false }
            Caption { id: success; anchors.centerIn: parent; color: Theme.sealLight; weight: Font.Bold; active: false }
        }
    }
}
