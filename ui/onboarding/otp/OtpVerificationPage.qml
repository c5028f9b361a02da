import QtQuick
import Engine
import Screens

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
    Panel {
        anchors { fill: column; topMargin: -72; bottomMargin: -72; leftMargin: -64; rightMargin: -64 }
    }
    Column {
        id: column
        anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter; verticalCenterOffset: -parent.height * 0.1; margins: 150 }
        spacing: Theme.space
        Item {
            width: parent.width
            height: 340
            Medallion { name: "envelope"; light: Theme.accent; anchors.centerIn: parent }
        }
        Caption { width: parent.width; align: Text.AlignHCenter; size: Theme.title; weight: Font.Black; text: "کد تأیید" }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: Theme.gap
            Caption { text: "کد چهار رقمی فرستاده شد به"; color: Theme.textSoft }
            Caption { id: phone; weight: Font.Bold }
        }
        Item { width: 1; height: 1 }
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
                    Icon { name: "time"; size: 60; tint: Theme.textFaint; anchors.verticalCenter: parent.verticalCenter }
                    Caption { text: "ارسال دوباره تا"; color: Theme.textSoft; anchors.verticalCenter: parent.verticalCenter }
                    Caption { id: countdown; weight: Font.Bold; anchors.verticalCenter: parent.verticalCenter }
                }
            }
            SecondaryButton { id: resend; anchors.centerIn: parent; caption: "ارسال دوبارهٔ کد"; icon: "repeat"; active: false }
            Caption { id: success; anchors.centerIn: parent; color: Theme.pitchLight; active: false }
        }
        PrimaryButton { id: confirm; width: parent.width; caption: "تأیید" }
    }
}
