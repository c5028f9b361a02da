import QtQuick
import Engine
import Foundation

ToastPopupView {
    id: root
    messageText: message
    styles: [
        ToastTypeStyle { type: 0; color: Theme.text; icon: "info" },
        ToastTypeStyle { type: 1; color: "#8ff0bf"; icon: "check" },
        ToastTypeStyle { type: 2; color: Theme.gold; icon: "warning"; defaultDuration: 2.5 },
        ToastTypeStyle { type: 3; color: "#ffb4b6"; icon: "warning"; defaultDuration: 3 }
    ]
    Panel {
        id: panel
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 460 }
        width: Math.min(row.implicitWidth + Theme.margin * 2, parent.width - Theme.margin * 2)
        height: Math.max(message.height + 72, 150)
        radius: Math.min(height / 2, 76)
        tone: Theme.surfaceHigh
        toneDeep: Theme.nightSoft
        Row {
            id: row
            anchors.centerIn: parent
            spacing: Theme.gap
            Icon { name: root.icon; tint: root.tint; size: 72; anchors.verticalCenter: parent.verticalCenter }
            Caption {
                id: message
                wrap: Text.WordWrap
                width: Math.min(implicitWidth, root.width - Theme.margin * 6)
                anchors.verticalCenter: parent.verticalCenter
            }
        }
    }
}
