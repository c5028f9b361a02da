import QtQuick
import Engine
import Screens.Prematch

// A check of the team: its bar says how bad it is, its button mends it.
PreMatchIssueElement {
    id: root
    fixButton: fix
    icon: disc
    width: parent ? parent.width : 0
    height: 194
    readonly property color tone: passed ? Theme.pitchLight : blocking ? Theme.danger : Theme.gold

    Flat { anchors.fill: parent; radius: Theme.radiusSmall; color: Theme.surfaceLow }
    Flat { width: 12; radius: 6; color: root.tone; anchors { left: parent.left; leftMargin: 28; top: parent.top; bottom: parent.bottom; topMargin: 28; bottomMargin: 28 } }
    Caption {
        text: root.text
        size: 50
        color: root.passed ? Theme.textSoft : Theme.text
        wrap: Text.Wrap
        lines: 2
        lineHeight: 0.9
        anchors { left: parent.left; leftMargin: 68; right: action.left; rightMargin: 24; verticalCenter: parent.verticalCenter }
    }
    Item {
        id: action
        width: 340
        height: 154
        anchors { right: parent.right; rightMargin: 20; verticalCenter: parent.verticalCenter }
        StatusDisc { id: disc; visible: !root.hasFix; sign: root.passed ? "fit" : root.blocking ? "barrier" : "notice"; width: 92; anchors.centerIn: parent }
        GameButton {
            id: fix
            visible: root.hasFix
            anchors.fill: parent
            depth: 10
            glows: root.armed
            tone: root.armed ? Theme.accent : Qt.darker(Theme.pitchLight, 1.25)
            toneDeep: root.armed ? Theme.accentDeep : Theme.pitch
            Row {
                visible: root.armed
                spacing: 18
                anchors.centerIn: parent
                Icon { name: "check"; size: 60; tint: Theme.accentInk; anchors.verticalCenter: parent.verticalCenter }
                Caption { text: "تایید"; size: 50; weight: Font.Black; color: Theme.accentInk; anchors.verticalCenter: parent.verticalCenter }
            }
            Column {
                visible: !root.armed
                spacing: 2
                anchors.centerIn: parent
                Caption { text: root.optimizes ? "بهینه‌سازی" : "بهبود سریع"; size: 40; weight: Font.Bold; anchors.horizontalCenter: parent.horizontalCenter }
                Item {
                    width: price.width + 44
                    height: 66
                    anchors.horizontalCenter: parent.horizontalCenter
                    Flat { anchors.fill: parent; radius: 33; color: Theme.night; opacity: 0.72 }
                    CurrencyAmount { id: price; currency: root.currency; text: root.cost; size: 50; color: root.affordable ? Theme.text : Qt.lighter(Theme.danger, 1.3); anchors.centerIn: parent }
                }
            }
        }
    }
}
