import QtQuick
import Engine

// The air around a pack: rays, a wide soft light, and what of it lies on the ground.
VisualElement {
    id: root
    property color color: Theme.light
    width: 2600
    height: 2900
    LightRays { width: 2700; height: 2700; count: 19; thickness: 0.7; hollow: 0.25; softness: 1; color: Qt.alpha(root.color, 0.42); anchors.centerIn: parent }
    SoftLight { width: 2300; height: 2800; color: root.color; hot: true; anchors.centerIn: parent }
    SoftLight { width: 2000; height: 260; color: root.color; hot: true; anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.verticalCenter; verticalCenterOffset: 760 } }
}
