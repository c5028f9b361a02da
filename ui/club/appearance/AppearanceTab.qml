import QtQuick
import Engine

ButtonElement {
    id: root
    property string caption
    property string note
    readonly property alias lit: background
    readonly property alias label: name
    GroupElement { id: background; anchors { fill: parent; margins: 10 } PlateElement { anchors.fill: parent; radius: Theme.radiusSmall; tone: Theme.pitchLight; toneDeep: Theme.pitch; rim: 0.35 } }
    Column {
        anchors.centerIn: parent
        Caption { id: name; text: root.caption; size: Theme.small; weight: Font.Bold; anchors.horizontalCenter: parent.horizontalCenter }
        Caption { visible: root.note !== ""; text: root.note; size: 40; weight: Font.Bold; color: Theme.gold; anchors.horizontalCenter: parent.horizontalCenter }
    }
}
