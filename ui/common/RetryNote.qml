pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common

RetryOffer {
    id: root
    // A whole page is missing: its cable has been pulled, and runs out of the screen on both sides.
    property bool isPage: false
    formTemplate: Component {
        RetryForm {
            button: retry
            width: 900
            height: retry.y + retry.height + 24 // The button throws its light below it.
            SoftLight { visible: root.isPage; width: 1700; height: 1300; color: Qt.alpha(Theme.textOnBlue, 0.35); anchors.centerIn: cable }
            ImageElement {
                id: cable
                visible: root.isPage
                source: ":/heroes/unplugged.svg"
                fit: ImageElement.Inside
                width: 1860
                height: width * 620 / 1680
                anchors.horizontalCenter: parent.horizontalCenter
                CableSparks { anchors.fill: parent }
            }
            Caption {
                id: words
                text: "این بخش باز نشد"
                size: root.isPage ? Theme.title : Theme.heading
                weight: Font.Black
                color: root.isPage ? Theme.text : Theme.textSoft
                y: root.isPage ? cable.height + 10 : 0
                anchors.horizontalCenter: parent.horizontalCenter
            }
            PrimaryButton { id: retry; icon: "repeat"; caption: interactable ? "تلاش دوباره" : "یک لحظه…"; width: parent.width; anchors { top: words.bottom; topMargin: 44 } }
        }
    }
}
