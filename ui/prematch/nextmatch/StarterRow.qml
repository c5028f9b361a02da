pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common
import Screens.Prematch

NextMatchPlayerRow {
    id: root
    button: tap
    width: parent ? parent.width : 0
    height: 138

    Flat { width: parent.width - 60; height: 2; opacity: 0.07; anchors { bottom: parent.bottom; horizontalCenter: parent.horizontalCenter } }
    Item {
        visible: root.blocksKickoff
        opacity: root.frameAlpha
        anchors { fill: parent; leftMargin: 10; rightMargin: 10; topMargin: 5; bottomMargin: 5 }
        Glow { radius: 30; color: Theme.danger; strength: 0.7; spread: root.flashing ? 40 : 20; drop: 0 }
        Flat {
            anchors.fill: parent
            radius: 30
            color: Qt.alpha(Theme.danger, root.flashing ? 0.34 : 0.2)
            edge: 7
            edgeTone: root.flashing ? Qt.lighter(Theme.danger, 1.25) : Theme.danger
        }
    }
    Item {
        id: chip
        width: 122
        height: 74
        anchors { left: parent.left; leftMargin: 40; verticalCenter: parent.verticalCenter }
        Flat { anchors.fill: parent; radius: 18; color: Theme.surface }
        Caption { anchors.centerIn: parent; text: root.position; size: Theme.small; weight: Font.Black; color: root.outOfPosition ? Qt.lighter(Theme.danger, 1.25) : Theme.text }
    }
    NameCaption {
        text: root.playerName
        size: 56
        weight: Font.Bold
        leastScale: 0.7
        anchors { left: chip.right; leftMargin: 34; right: signs.left; rightMargin: 20; verticalCenter: parent.verticalCenter }
    }
    Row {
        id: signs
        spacing: 8
        anchors { verticalCenter: parent.verticalCenter; horizontalCenter: parent.right; horizontalCenterOffset: root.showsStamina ? -580 : -290 }
        Repeater {
            model: root.signs
            StatusDisc { required property string modelData; sign: modelData; width: root.signs.length > 2 ? 64 : 76 }
        }
    }
    Item {
        visible: root.showsStamina
        width: 250
        height: 40
        anchors { verticalCenter: parent.verticalCenter; horizontalCenter: parent.right; horizontalCenterOffset: -321 }
        readonly property color tone: [Theme.pitchLight, Theme.gold, Theme.danger][root.staminaBand]
        Flat { anchors.fill: parent; radius: 20; color: Theme.night; edge: 4; edgeTone: Qt.alpha(parent.tone, 0.7) }
        PlateElement {
            anchors { left: parent.left; top: parent.top; bottom: parent.bottom; margins: 8 }
            width: Math.max((parent.width - 16) * root.stamina, height); radius: 12; tone: parent.tone
            toneDeep: Qt.darker(parent.tone, 1.3); rim: 0.3
        }
    }
    Caption {
        text: root.overall
        size: 66
        weight: Font.Black
        color: root.outOfPosition ? Qt.lighter(Theme.danger, 1.25) : Theme.text
        anchors { verticalCenter: parent.verticalCenter; horizontalCenter: parent.right; horizontalCenterOffset: -99 }
    }
    ButtonElement { id: tap; anchors.fill: parent }
}
