import QtQuick
import Engine

// A badge that hangs over the starting corner of what it praises. Without a colour it is text alone.
GroupElement {
    id: root
    enum Colour { None, Red, Yellow, Green }
    property int colour: Ribbon.Red
    property alias text: label.text
    property alias label: label
    property int size: 40
    readonly property color tone: [Theme.light, Theme.danger, Theme.accent, Theme.greenGround][colour]
    readonly property color toneDeep: [Theme.light, Theme.dangerDeep, Theme.accentDeep, Theme.pitch][colour]
    implicitWidth: label.implicitWidth + size * 1.2
    implicitHeight: 68
    width: implicitWidth
    height: implicitHeight
    anchors { left: parent ? parent.left : undefined; top: parent ? parent.top : undefined; margins: -12 }
    Glow { visible: root.colour !== Ribbon.None; radius: 18; strength: 0.4; spread: 14; drop: 6 }
    PlateElement { visible: root.colour !== Ribbon.None; anchors.fill: parent; radius: 18; tone: root.tone; toneDeep: root.toneDeep; rim: 0.5 }
    Caption {
        id: label
        size: root.size
        weight: Font.Black
        color: root.colour === Ribbon.Yellow ? Theme.accentInk : Theme.text
        anchors.centerIn: parent
    }
}
