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
    Rectangle {
        anchors.fill: parent
        radius: root.radius
        gradient: Gradient {
            GradientStop { position: 0; color: root.tone }
            GradientStop { position: 1; color: root.toneDeep }
        }
    }
    Rectangle {
        // The edge that catches the light.
        anchors { left: parent.left; right: parent.right; top: parent.top; leftMargin: root.radius; rightMargin: root.radius }
        height: 3
        opacity: 0.16
        gradient: Gradient {
            orientation: Gradient.Horizontal
            GradientStop { position: 0; color: "transparent" }
            GradientStop { position: 0.5; color: Theme.light }
            GradientStop { position: 1; color: "transparent" }
        }
    }
    Item { id: inside; anchors { fill: parent; margins: root.padding } }
}
