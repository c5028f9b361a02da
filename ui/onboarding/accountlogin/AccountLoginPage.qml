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
    backButton: page.backButton

    OnboardingCard {
        id: page
        title: "به تُلوار خوش آمدی"
        reason: "شماره موبایلت را وارد کن تا باشگاهت همیشه برایت بماند."
        beside: ImageElement { source: ":/wordmark/name.svg"; fit: ImageElement.Inside; anchors.fill: parent }
        TextInputField {
            id: phone
            width: parent.width
            height: 200
            placeholder: "09121234567"
            size: 84
            align: TextInput.AlignHCenter
            wrong: error.active
            inputMethodHints: Qt.ImhDialableCharactersOnly
        }
        Caption { id: error; width: parent.width; align: Text.AlignHCenter; wrap: Text.WordWrap; color: Theme.dangerText; weight: Font.Bold; active: false }
        GroupElement {
            id: timer
            width: parent.width
            height: 80
            Row {
                anchors.centerIn: parent
                spacing: Theme.gap
                Icon { name: "time"; size: 64; tint: Theme.accent; anchors.verticalCenter: parent.verticalCenter }
                Caption { text: "تا ارسال دوباره"; color: Theme.textOnBlue; anchors.verticalCenter: parent.verticalCenter }
                Caption { id: countdown; size: Theme.heading; weight: Font.Black; color: Theme.accent; anchors.verticalCenter: parent.verticalCenter }
            }
        }
        MainButton { id: login; width: parent.width; height: 220; size: 76; caption: root.loginCaption }
        SecondaryButton { id: guest; width: parent.width; height: 170; caption: "فعلاً مهمان بازی می‌کنم" }
    }
}
