import QtQuick
import Engine

// A raised surface, lit from above.
GroupElement {
    id: root
    property real radius: Theme.radius
    property color tone: Theme.surfaceHigh
    property color toneDeep: Theme.surface
    property bool raised: true
    // How far its side shows below it.
    property real depth: 0
    default property alias content: inside.data
    // What stands behind the surface: a light, or a part of something that looks out.
    property alias behind: back.data
    property real padding: 0

    Item { id: back; anchors.fill: parent }
    Glow { visible: root.raised; radius: root.radius; strength: 0.34 }
    PlateElement { anchors.fill: parent; radius: root.radius; tone: root.tone; toneDeep: root.toneDeep; rim: 0.2; depth: root.depth }
    Item { id: inside; anchors { fill: parent; margins: root.padding } }
}
