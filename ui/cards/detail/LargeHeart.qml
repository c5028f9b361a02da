import QtQuick
import Engine

// How he feels, where there is room for it: a heart in the light. A healthy one beats calmly, a hurt one limps.
Item {
    id: root
    property color tint: Theme.pitchLight
    property bool hurt: false
    property bool severe: false
    width: 420
    height: 420

    SoftLight { anchors.centerIn: parent; width: 1300; height: 700; color: Qt.alpha(root.tint, 0.3) }
    SoftLight { anchors.centerIn: parent; width: 620; height: 620; color: Qt.alpha(root.tint, 0.35) }
    Item {
        id: heart
        anchors.fill: parent
        Icon { name: root.hurt ? "heart" : "heartbeat"; size: 420; tint: root.tint }
        Item {
            visible: root.hurt
            width: 260
            height: 260
            anchors { centerIn: parent; verticalCenterOffset: -10 }
            Icon { name: root.severe ? "sling" : "plaster"; size: parent.width; tint: Qt.darker(root.tint, 2.6); anchors { centerIn: parent; verticalCenterOffset: 10 } }
            Icon { name: root.severe ? "sling" : "plaster"; size: parent.width; tint: Theme.shine; anchors.centerIn: parent }
        }
    }
    SequentialAnimation {
        running: root.visible && !root.hurt
        loops: Animation.Infinite
        onStarted: heart.rotation = 0
        NumberAnimation { target: heart; property: "scale"; to: 1.07; duration: 130; easing.type: Easing.OutQuad }
        NumberAnimation { target: heart; property: "scale"; to: 1; duration: 190; easing.type: Easing.InOutQuad }
        NumberAnimation { target: heart; property: "scale"; to: 1.045; duration: 130; easing.type: Easing.OutQuad }
        NumberAnimation { target: heart; property: "scale"; to: 1; duration: 280; easing.type: Easing.InOutQuad }
        PauseAnimation { duration: 620 }
    }
    SequentialAnimation {
        running: root.visible && root.hurt
        loops: Animation.Infinite
        ParallelAnimation {
            NumberAnimation { target: heart; property: "scale"; to: 1.05; duration: 240; easing.type: Easing.OutQuad }
            NumberAnimation { target: heart; property: "rotation"; to: 5; duration: 240; easing.type: Easing.OutQuad }
        }
        ParallelAnimation {
            NumberAnimation { target: heart; property: "scale"; to: 1; duration: 480; easing.type: Easing.InOutQuad }
            NumberAnimation { target: heart; property: "rotation"; to: 0; duration: 480; easing.type: Easing.InOutQuad }
        }
        PauseAnimation { duration: 260 }
        NumberAnimation { target: heart; property: "scale"; to: 1.02; duration: 160; easing.type: Easing.OutQuad }
        NumberAnimation { target: heart; property: "scale"; to: 1; duration: 300; easing.type: Easing.InOutQuad }
        PauseAnimation { duration: 1100 }
    }
}
