import QtQuick
import Engine
import Foundation

// Lets taps through: a message is no reason to stop playing.
ToastPopupView {
    id: root
    messageText: message
    z: 1
    styles: [
        ToastTypeStyle { type: 0; color: Theme.text; icon: "info"; light: Theme.info },
        ToastTypeStyle { type: 1; color: Qt.tint(Theme.text, Qt.alpha(Theme.pitchLight, 0.25)); icon: "check"; light: Theme.pitchLight },
        ToastTypeStyle { type: 2; color: Qt.tint(Theme.text, Qt.alpha(Theme.accent, 0.25)); icon: "warning"; light: Theme.accent; defaultDuration: 2.5 },
        ToastTypeStyle { type: 3; color: Qt.tint(Theme.text, Qt.alpha(Theme.danger, 0.2)); icon: "close"; light: Theme.danger; defaultDuration: 3 }
    ]
    Panel {
        id: plate
        readonly property real widest: root.width - (root.isOverPopup ? 420 : Theme.margin * 2)
        // A popup has its buttons below, where one is often to be pressed again, and in the upper corners.
        y: root.isOverPopup ? 170 : root.height - 1030 - height
        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(row.width + Theme.space + Theme.margin, widest)
        height: Math.max(message.height + Theme.margin, 164)
        radius: 82
        Row {
            id: row
            anchors { verticalCenter: parent.verticalCenter; left: parent.left; leftMargin: 30 }
            spacing: Theme.gap + 6
            Medallion { name: root.icon; light: root.light; tone: root.light; ink: Theme.night; width: 104; height: 104; anchors.verticalCenter: parent.verticalCenter }
            Caption {
                id: message
                wrap: Text.WordWrap
                width: Math.min(implicitWidth, plate.widest - Theme.margin * 2 - 134)
                anchors.verticalCenter: parent.verticalCenter
            }
        }
    }
}
