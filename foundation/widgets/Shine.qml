import QtQuick
import Foundation

// A streak of light that runs over what it stands in, every few seconds. `corner`: how round that is.
ShineSweep {
    id: root
    property real corner: 0
    property real strength: 0.5
    anchors { fill: parent; topMargin: corner * 0.16; bottomMargin: corner * 0.16; leftMargin: corner * 0.16; rightMargin: corner * 0.16 }
    clip: true
    travel: width / 2 + beam.width
    duration: 0.9
    streak: beam

    Rectangle {
        id: beam
        width: Math.max(root.height * 0.5, 150)
        height: root.height * 1.7
        y: -root.height * 0.35
        rotation: 18
        gradient: Gradient {
            orientation: Gradient.Horizontal
            GradientStop { position: 0; color: Qt.rgba(1, 1, 1, 0) }
            GradientStop { position: 0.42; color: Qt.rgba(1, 1, 1, root.strength * 0.55) }
            GradientStop { position: 0.5; color: Qt.rgba(1, 1, 1, root.strength) }
            GradientStop { position: 0.58; color: Qt.rgba(1, 1, 1, root.strength * 0.55) }
            GradientStop { position: 1; color: Qt.rgba(1, 1, 1, 0) }
        }
    }
}
