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
        title: "بازی چطور بود؟"
        heroSize: 560
        heroSink: 0.11
        heroShape: 2.5
        anchors.centerIn: parent
        closable: true
        // The faces themselves stand on the edge, above the area around the card.
        heroContent: Row {
            spacing: 70
            transformOrigin: Item.Bottom
            scale: parent.height / 560
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom }
            FeedbackFace { mood: "love"; rating: FeedbackFaceButton.Love; light: Theme.gold }
            FeedbackFace { mood: "thinking"; rating: FeedbackFaceButton.Thinking; light: Theme.textOnBlue }
            FeedbackFace { mood: "angry"; rating: FeedbackFaceButton.Angry; light: Theme.dangerText }
        }
        Column {
            width: parent.width
            spacing: 34
            Caption { id: label; height: 100; size: 84; weight: Font.Black; anchors.horizontalCenter: parent.horizontalCenter }
            MessageField { id: message; width: parent.width; height: 560; placeholder: "نظرت رو اینجا بنویس"; maximumLength: 2000 }
            TextInputField {
                id: contact
                width: parent.width
                height: 190
                placeholder: "شماره یا ایمیلت، اگه جواب می‌خوای"
                icon: "envelope"
                maximumLength: 200
            }
            MainButton { id: submit; caption: "ارسال"; width: parent.width }
        }
    }
}
