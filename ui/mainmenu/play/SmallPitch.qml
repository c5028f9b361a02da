pragma ComponentBehavior: Bound
import QtQuick
import Engine

// A line-up, seen from far away.
Item {
    id: root
    Flat {
        anchors.fill: parent
        radius: 22
        color: Theme.pitch
        edge: 6
        edgeTone: Qt.alpha(Theme.light, 0.75)
        Flat { width: parent.width; height: 4; color: Qt.alpha(Theme.light, 0.6); anchors.centerIn: parent }
        Flat { width: 70; height: 70; radius: 35; color: "transparent"; edge: 4; edgeTone: Qt.alpha(Theme.light, 0.6); anchors.centerIn: parent }
    }
    Repeater {
        model: [[0.3, 0.14], [0.5, 0.1], [0.7, 0.14], [0.25, 0.42], [0.5, 0.36], [0.75, 0.42], [0.16, 0.68], [0.39, 0.7], [0.61, 0.7], [0.84, 0.68], [0.5, 0.88]]
        Flat {
            required property var modelData
            required property int index
            width: 26
            height: 26
            radius: 13
            x: modelData[0] * root.width - 13
            y: modelData[1] * root.height - 13
            color: index === 10 ? Theme.light : Theme.accent
            edge: 4
            edgeTone: Theme.accentInk
        }
    }
}
