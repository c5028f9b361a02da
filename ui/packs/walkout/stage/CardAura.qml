import QtQuick
import Engine
import Screens.Packs

// The light that stays behind a card once it has been won.
VisualElement {
    id: root
    required property WalkoutColors colors
    width: 2500
    height: 2500
    LightRays { anchors.fill: parent; count: 22; color: Qt.alpha(root.colors.strand, 0.42); secondColor: Qt.alpha(root.colors.second, 0.3); turning: 2.5 }
    SoftLight { width: 1900; height: 2250; color: Qt.alpha(root.colors.haze, 0.85); hot: true; anchors.centerIn: parent }
    SoftLight { width: 1500; height: 210; color: root.colors.strand; hot: true; anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.verticalCenter; verticalCenterOffset: 850 } }
}
