import QtQuick
import Engine

// Which place of the formation this is. It stays there when the player leaves.
GroupElement {
    id: root
    property real unit: 1
    property bool wrong: false
    readonly property alias code: label
    width: unit * 136
    height: unit * 70
    Flat {
        anchors.fill: parent
        radius: root.unit * 22
        color: root.wrong ? Theme.danger : Theme.pitchDeep
        edge: Math.max(root.unit * 5, 2)
        edgeTone: root.wrong ? Theme.light : Qt.alpha(Theme.light, 0.55)
    }
    Caption { id: label; size: root.unit * 46; weight: Font.Black; anchors.centerIn: parent }
}
