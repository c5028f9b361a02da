import QtQuick
import Engine
import Screens.Packs

// The light that stays behind a card once it has been won.
VisualElement {
    id: root
    required property WalkoutColors colors
    width: 2900
    height: 2900
    LightRays { anchors.fill: parent; count: 17; thickness: 0.75; softness: 1; color: Qt.alpha(root.colors.circuit, 0.5); secondColor: Qt.alpha(root.colors.second, 0.16); turning: 2.5 }
    SoftLight { width: 3000; height: 3500; color: Qt.alpha(root.colors.circuit, 0.62); anchors.centerIn: parent }
    SoftLight { width: 1800; height: 2300; color: root.colors.strand; anchors.centerIn: parent }
    SoftLight {
        width: 1900; height: 240; color: root.colors.strand; hot: true
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.verticalCenter; verticalCenterOffset: 850 }
    }
}
