import QtQuick
import Engine

// What a thing in the light stands before: a fan of rays, and a soft light in its middle. Give it a width.
Item {
    id: root
    property color color: Theme.ray
    property real strength: 1
    property real turning: 0
    property int count: 18
    height: width
    LightRays { anchors.fill: parent; count: root.count; color: Qt.alpha(root.color, 0.3 * root.strength); turning: root.turning }
    SoftLight { anchors.centerIn: parent; width: parent.width * 0.6; height: width; color: Qt.alpha(root.color, 0.44 * root.strength) }
}
