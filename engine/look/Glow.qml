pragma ComponentBehavior: Bound
import QtQuick
import Engine

// A soft shadow, or a soft light, behind a rounded shape: a few faint layers, so that it needs no shader.
Item {
    id: root
    property color color: Theme.shade
    property real radius: Theme.radius
    property real spread: 28
    property real strength: 0.3
    property real drop: 12
    anchors.fill: parent
    Repeater {
        model: 5
        Rectangle {
            required property int index
            readonly property real grow: root.spread * (index + 1) / 5
            x: -grow
            y: -grow + root.drop
            width: root.width + grow * 2
            height: root.height + grow * 2
            radius: root.radius + grow
            color: root.color
            opacity: root.strength / 5
        }
    }
}
