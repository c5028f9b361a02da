import QtQuick
import Engine

// A lit coin with an icon: what a notice is about.
Item {
    id: root
    property string name
    property color light: Theme.accent
    property color tone: Theme.surfaceLow
    property color ink: light
    property real iconShare: 0.6
    implicitWidth: 250
    implicitHeight: width
    Glow { radius: root.width / 2; color: root.light; strength: 0.35; spread: root.width * 0.22; drop: 0 }
    Flat { anchors.fill: parent; radius: width / 2; color: root.tone }
    Icon { name: root.name; size: root.width * root.iconShare; tint: root.ink; anchors.centerIn: parent }
}
