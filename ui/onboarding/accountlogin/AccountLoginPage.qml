import QtQuick
import Engine
import Screens.Onboarding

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
    OnboardingCard {
        icon: "phone"
        light: Theme.pitchLight
        title: "به تُلوار خوش آمدی"
        reason: "شماره موبایلت را وارد کن تا باشگاهت همیشه برایت بماند."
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
