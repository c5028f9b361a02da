import QtQuick
import Engine

// How much of something is there. It grows from the right, as one reads.
GroupElement {
    id: root
    property real value: 0
    property color from: Theme.pitch
    property color to: Theme.pitchLight
    implicitHeight: 36
    implicitWidth: 600
    Flat { anchors.fill: parent; radius: height / 2; color: Theme.surfaceLow; edge: 2; edgeTone: Qt.alpha(Theme.light, 0.14) }
    PlateElement {
        anchors { right: parent.right; top: parent.top; bottom: parent.bottom; margins: 5 }
        LayoutMirroring.enabled: false
        width: Math.max((parent.width - 10) * Math.min(root.value, 1), root.value > 0 ? height : 0)
        radius: height / 2
        tone: root.to
        toneDeep: root.from
        rim: 0.5
    }
}
