import QtQuick
import Engine
import Screens

AccountLoginPageView {
    id: root
    phoneInput: phone
    errorLabel: error
    loginButton: login
    timerPanel: timer
    timerText: countdown
    guestButton: guest
    backButton: back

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
        anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter; verticalCenterOffset: -parent.height * 0.06; margins: 150 }
        spacing: Theme.space
        Item {
            width: parent.width
            height: 340
            Medallion { name: "phone"; light: Theme.pitchLight; anchors.centerIn: parent }
        }
        Caption { width: parent.width; align: Text.AlignHCenter; size: Theme.title; weight: Font.Black; text: "به تُلوار خوش آمدی" }
        Caption {
            width: parent.width
            align: Text.AlignHCenter
            wrap: Text.WordWrap
            color: Theme.textSoft
            lineHeight: 1.3
            text: "شماره موبایلت را وارد کن تا باشگاهت همیشه برایت بماند."
        }
        Item { width: 1; height: 1 }
        TextInputField {
            id: phone
            width: parent.width
            icon: "phone"
            placeholder: "09121234567"
            size: Theme.heading
            inputMethodHints: Qt.ImhDialableCharactersOnly
        }
        Caption { id: error; width: parent.width; align: Text.AlignHCenter; wrap: Text.WordWrap; color: Theme.danger; active: false }
        GroupElement {
            id: timer
            width: parent.width
            height: 90
            Row {
                anchors.centerIn: parent
                spacing: Theme.gap
                Icon { name: "time"; size: 64; tint: Theme.accent; anchors.verticalCenter: parent.verticalCenter }
                Caption { text: "ارسال دوباره تا"; color: Theme.textSoft; anchors.verticalCenter: parent.verticalCenter }
                Caption { id: countdown; weight: Font.Bold; color: Theme.accent; anchors.verticalCenter: parent.verticalCenter }
            }
        }
        PrimaryButton { id: login; width: parent.width; caption: root.loginCaption }
        SecondaryButton { id: guest; width: parent.width; caption: "فعلاً مهمان بازی می‌کنم" }
    }
}
