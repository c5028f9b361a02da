import QtQuick
import Engine

// How ready something is, as a dial that is open below. What it says stands in its middle.
GroupElement {
    id: root
    property real value: 0
    property color tone: Theme.pitchLight
    property color toneDeep: Qt.darker(tone, 1.5)
    property real thickness: width * 0.11
    default property alias content: middle.data
    implicitWidth: 320
    implicitHeight: width
    height: width
    SoftLight { anchors.centerIn: parent; width: parent.width * 1.35; height: width; color: Qt.alpha(root.tone, 0.22 * root.value) }
    RingElement {
        anchors.fill: parent
        gap: 90
        value: root.value
        thickness: root.thickness
        track: Theme.hollow
        tone: root.tone
        toneDeep: root.toneDeep
    }
    Item { id: middle; anchors { fill: parent; margins: root.thickness * 1.4 } }
}
