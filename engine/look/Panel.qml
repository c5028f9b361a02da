import QtQuick
import Engine

// A raised surface, lit from above.
GroupElement {
    id: root
    property real radius: Theme.radius
    property color tone: Theme.surfaceHigh
    property color toneDeep: Theme.surface
    property bool raised: true
    default property alias content: inside.data
    property real padding: 0

    Glow { visible: root.raised; radius: root.radius; strength: 0.34 }
    PlateElement { anchors.fill: parent; radius: root.radius; tone: root.tone; toneDeep: root.toneDeep; rim: 0.2 }
    Item { id: inside; anchors { fill: parent; margins: root.padding } }
}
