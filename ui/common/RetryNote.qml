pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common

RetryOffer {
    formTemplate: Component {
        RetryForm {
            button: retry
            width: 900
            height: retry.y + retry.height + 24 // The button throws its light below it.
            Caption { id: words; text: "این بخش باز نشد"; size: Theme.heading; weight: Font.Black; color: Theme.textSoft; anchors.horizontalCenter: parent.horizontalCenter }
            PrimaryButton { id: retry; icon: "repeat"; caption: interactable ? "تلاش دوباره" : "یک لحظه…"; width: parent.width; anchors { top: words.bottom; topMargin: 44 } }
        }
    }
}
