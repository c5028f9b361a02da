import QtQuick
import Engine

// One of several places; the chosen one is lit.
ButtonElement {
    id: root
    property string caption
    property string icon
    property bool chosen: false
    property int size: icon ? Theme.tiny : Theme.small
    implicitHeight: 190
    implicitWidth: 300
    PlateElement {
        anchors { fill: parent; margins: 10 }
        radius: Theme.radiusSmall
        tone: Theme.pitchLight
        toneDeep: Theme.pitch
        rim: 0.35
        opacity: root.chosen ? 1 : 0
        Behavior on opacity { NumberAnimation { duration: 140 } }
    }
    Column {
        anchors.centerIn: parent
        spacing: 6
        scale: root.pressed ? 0.94 : 1
        Icon {
            visible: root.icon !== ""
            name: root.icon
            size: 84
            tint: root.chosen ? Theme.light : Theme.textFaint
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Caption {
            text: root.caption
            size: root.size
            weight: Font.Bold
            color: root.chosen ? Theme.light : Theme.textSoft
            anchors.horizontalCenter: parent.horizontalCenter
        }
    }
}
