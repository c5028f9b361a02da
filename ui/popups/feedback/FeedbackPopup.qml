import QtQuick
import Engine
import Foundation
import Screens.Popups

FeedbackPopupView {
    blurBackdrop: backdrop
    rect: frame
    ratingLabel: label
    contactInput: contact
    messageInput: message
    submitButton: submit
    outsideButton: outside
    closeButton: frame.closeButton

    Backdrop { id: backdrop }
    ButtonElement { id: outside; anchors.fill: parent }
    PopupFrame {
        id: frame
        title: "بازخورد"
        icon: "megaphone"
        anchors.centerIn: parent
        closable: true
        Column {
            width: parent.width
            spacing: Theme.gap
            Caption { text: "بازی چطور بود؟"; weight: Font.Bold; anchors.horizontalCenter: parent.horizontalCenter }
            Row {
                spacing: Theme.space
                anchors.horizontalCenter: parent.horizontalCenter
                FeedbackFace { mood: "love"; rating: FeedbackFaceButton.Love; light: Theme.gold }
                FeedbackFace { mood: "thinking"; rating: FeedbackFaceButton.Thinking; light: Theme.textSoft }
                FeedbackFace { mood: "angry"; rating: FeedbackFaceButton.Angry; light: Theme.danger }
            }
            Caption { id: label; height: 90; weight: Font.Bold; anchors.horizontalCenter: parent.horizontalCenter }
            MessageField { id: message; width: parent.width; placeholder: "نظرت رو اینجا بنویس"; maximumLength: 2000 }
            TextInputField {
                id: contact
                width: parent.width
                placeholder: "شماره یا ایمیلت، اگه جواب می‌خوای"
                icon: "envelope"
                maximumLength: 200
            }
            Item { width: 1; height: Theme.gap / 2 }
            PrimaryButton { id: submit; caption: "ارسال"; width: parent.width }
        }
    }
}
