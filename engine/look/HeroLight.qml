import QtQuick
import Engine

// What a thing in the light stands before: a fan of rays around a soft light. Give it a width.
Item {
    id: root
    property color color: Theme.ray
    property real strength: 1
    property alias turning: rays.turning
    property alias count: rays.count
    height: width
    LightRays {
        id: rays
        anchors.fill: parent
        hollow: 0.05 // Where nothing stands before them, no star of edges is seen.
        color: Qt.alpha(root.color, 0.3 * root.strength)
        halo: Qt.alpha(root.color, 0.44 * root.strength)
    }
}
