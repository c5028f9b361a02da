import QtQuick
import Engine

// A soft shadow, or a soft light, behind a rounded shape.
GlowElement {
    id: root
    property color color: Theme.shade
    property real strength: 0.3
    property real drop: 12
    radius: Theme.radius
    spread: 28
    tint: Qt.rgba(color.r, color.g, color.b, color.a * strength)
    anchors { fill: parent; margins: -spread; topMargin: drop - spread; bottomMargin: -drop - spread }
}
