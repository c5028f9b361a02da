import QtQuick
import Engine

// The look of a balance in the header.
Item {
    id: root
    property alias picture: icon
    property alias value: number
    property alias most: cap
    property color tint: Theme.accent
    property bool capped: false
    anchors.fill: parent
    Flat { anchors.fill: parent; radius: height / 2; color: Theme.surfaceLow; opacity: 0.86 }
    Flat { anchors.fill: parent; radius: height / 2; color: "transparent"; opacity: 0.35; edge: 3; edgeTone: root.tint }
    ImageElement {
        id: icon
        width: 78
        height: 78
        fit: ImageElement.Inside
        anchors { left: parent.left; leftMargin: 18; verticalCenter: parent.verticalCenter }
    }
    Row {
        spacing: 4
        anchors { horizontalCenter: parent.horizontalCenter; horizontalCenterOffset: -44; verticalCenter: parent.verticalCenter; verticalCenterOffset: 3 }
        // "5/6" is read from left to right.
        layoutDirection: Qt.LeftToRight
        LayoutMirroring.enabled: false
        Caption { id: number; size: Theme.small; weight: Font.Black }
        Caption { text: "/"; size: Theme.tiny; color: Theme.textFaint; visible: cap.visible; anchors.verticalCenter: parent.verticalCenter }
        Caption { id: cap; size: Theme.tiny; color: Theme.textSoft; visible: root.capped && text !== ""; anchors.verticalCenter: parent.verticalCenter }
    }
}
