import QtQuick
import Engine

// How long something is still there.
GroupElement {
    id: root
    property alias text: label.text
    property alias label: label
    property string icon: "time"
    property color tint: Theme.accent
    property int size: 40
    implicitWidth: row.implicitWidth + size * 1.3
    implicitHeight: size * 1.8
    width: implicitWidth
    height: implicitHeight
    Flat { anchors.fill: parent; radius: height / 2; color: Theme.surfaceLow; edge: 3; edgeTone: Qt.alpha(root.tint, 0.45) }
    Row {
        id: row
        anchors.centerIn: parent
        spacing: root.size * 0.35
        Icon { visible: root.icon !== ""; name: root.icon; tint: root.tint; size: root.size * 1.2; anchors.verticalCenter: parent.verticalCenter }
        Caption { id: label; size: root.size; weight: Font.Bold; color: root.tint; anchors.verticalCenter: parent.verticalCenter }
    }
}
