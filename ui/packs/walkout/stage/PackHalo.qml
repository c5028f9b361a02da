import QtQuick
import Engine

// The air around a pack: rays, a wide soft light, and what of it lies on the ground.
VisualElement {
    id: root
    property color color: Theme.light
    width: 2600
    height: 2900
    LightRays { width: 2700; height: 2700; count: 26; thickness: 0.55; color: Qt.alpha(root.color, 0.5); anchors.centerIn: parent }
    SoftLight { width: 2300; height: 2800; color: Qt.alpha(root.color, 0.9); anchors.centerIn: parent }
    SoftLight { width: 1500; height: 230; color: root.color; hot: true; anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.verticalCenter; verticalCenterOffset: 760 } }
}
