import QtQuick
import Engine
import Foundation
import Screens.Popups

MaintenancePopupView {
    blurBackdrop: backdrop
    rect: frame
    messageText: message
    countdownText: clock
    countdownContainer: countdown

    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        title: "زمین در دست تعمیر است"
        hero: ":/heroes/repair.svg"
        heroSize: 860
        anchors.centerIn: parent
        Column {
            width: parent.width
            spacing: Theme.space
            Caption { id: message; width: parent.width; align: Text.AlignHCenter; wrap: Text.WordWrap; color: Theme.textOnBlue; lineHeight: 1.25 }
            Well {
                id: countdown
                width: parent.width
                height: 400
                radius: 56
                color: Theme.hollow
                Column {
                    // The room above a line of text is larger than the room below.
                    anchors { centerIn: parent; verticalCenterOffset: 46 }
                    spacing: -56
                    Caption { text: "تا شروع دوباره"; color: Theme.textOnBlue; anchors.horizontalCenter: parent.horizontalCenter }
                    Caption {
                        id: clock; size: 230; weight: Font.Black; color: Theme.gold; leastScale: 0.5
                        width: Math.min(implicitWidth, frame.width - 240); anchors.horizontalCenter: parent.horizontalCenter
                    }
                }
            }
        }
        heroContent: Item {
            // Both lamps blink in turn.
            anchors.fill: parent
            component Lamp: SoftLight {
                width: parent.width * 0.26
                height: width
                color: Qt.alpha(Theme.danger, 0.9)
                y: parent.height * 0.61 - height / 2
            }
            Lamp { id: first; x: parent.width * 0.198 - width / 2 }
            Lamp { id: second; x: parent.width * 0.802 - width / 2; opacity: 1 - first.opacity }
            SequentialAnimation {
                running: first.visible
                loops: Animation.Infinite
                PropertyAction { target: first; property: "opacity"; value: 1 }
                PauseAnimation { duration: 700 }
                PropertyAction { target: first; property: "opacity"; value: 0 }
                PauseAnimation { duration: 700 }
            }
        }
    }
}
