import QtQuick
import Engine
import Screens.Cards

// One of the popup's tabs. Its badge is a coin on the icon's corner.
PlayerCardDetailTabEntry {
    id: root
    property alias caption: tap.caption
    property alias icon: tap.icon
    property string sign
    property color light: Theme.pitchLight
    button: tap
    badgeIcon: badge
    width: 418
    height: 190
    TabButton { id: tap; chosen: root.chosen; anchors.fill: parent }
    GroupElement {
        id: badge
        active: false
        width: 72
        height: 72
        anchors { horizontalCenter: parent.horizontalCenter; horizontalCenterOffset: 80; verticalCenter: parent.top; verticalCenterOffset: 32 }
        Glow { radius: 36; color: root.light; strength: 0.5; spread: 16; drop: 0 }
        Flat { anchors.fill: parent; radius: 36; color: Theme.surfaceLow; edge: 4; edgeTone: root.light }
        Icon { name: root.sign; size: 44; tint: root.light; anchors.centerIn: parent }
    }
}
