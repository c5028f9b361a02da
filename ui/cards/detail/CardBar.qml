import QtQuick
import Engine
import Screens.Cards

// A thick bar that fills from where reading starts. What is about to be added shows as a bright piece beyond it.
CardBarElement {
    id: root
    property color gainColor: Theme.pitchLight
    property bool gainIsFull: false
    readonly property real inset: 8
    readonly property real way: width - 2 * inset
    implicitHeight: 96
    Flat { anchors.fill: parent; radius: height / 2; color: Theme.surfaceLow; edge: 4; edgeTone: Qt.alpha(root.color, 0.7) }
    Item {
        visible: root.gain > root.value
        width: Math.max(root.way * root.gain, height)
        anchors { left: parent.left; top: parent.top; bottom: parent.bottom; margins: root.inset }
        Glow { radius: parent.height / 2; color: root.gainColor; strength: 0.5; spread: 24; drop: 0 }
        Flat {
            anchors.fill: parent
            radius: height / 2
            color: root.gainIsFull ? root.gainColor : Qt.tint(Theme.surfaceLow, Qt.alpha(root.gainColor, 0.3))
            edge: 5
            edgeTone: root.gainColor
        }
    }
    PlateElement {
        visible: root.value > 0
        width: Math.max(root.way * root.value, height)
        anchors { left: parent.left; top: parent.top; bottom: parent.bottom; margins: root.inset }
        radius: height / 2
        tone: Qt.lighter(root.color, 1.12)
        toneDeep: Qt.darker(root.color, 1.12)
        rim: 0.35
    }
}
