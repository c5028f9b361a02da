import QtQuick
import Engine

// A level in a ring that fills on the way to the next one. `gain` is what has just been added. Full, it is golden.
GroupElement {
    id: root
    property real value: 0
    property real gain: 0
    property alias text: number.text
    property alias label: number
    readonly property bool full: value + gain >= 1
    implicitWidth: 148
    implicitHeight: width
    height: width
    Glow { radius: root.width / 2; strength: 0.5; spread: root.width * 0.1; drop: 4 }
    Rectangle { anchors.fill: parent; radius: width / 2; color: Theme.surfaceLow }
    RingElement {
        anchors { fill: parent; margins: root.width * 0.03 }
        value: root.full ? 1 : root.value
        thickness: root.width * 0.12
        track: Theme.levelTrack
        tone: root.full ? Theme.gold : root.gain > 0 ? Theme.levelBefore : Theme.levelLight
        toneDeep: root.full ? Theme.accentDeep : root.gain > 0 ? Theme.levelBefore : Theme.info
    }
    RingElement {
        visible: root.gain > 0 && !root.full
        anchors { fill: parent; margins: root.width * 0.03 }
        from: root.value
        value: root.value + root.gain
        thickness: root.width * 0.12
        tone: Theme.levelLight
        toneDeep: Theme.levelLight
    }
    Caption { id: number; anchors.centerIn: parent; size: root.width * 0.48; weight: Font.Black; color: root.full ? Theme.gold : Theme.text }
}
