import QtQuick
import Engine

// A soft shadow, or a soft light, behind a rounded shape.
GlowElement {
    id: root
    property color color: Theme.shade
    property real strength: 0.3
    radius: Theme.radius
    spread: 28
    drop: 12
    tint: Qt.rgba(color.r, color.g, color.b, color.a * strength)
    anchors { fill: parent; margins: -spread; topMargin: drop - spread; bottomMargin: -drop - spread }
}
