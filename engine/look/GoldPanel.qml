import QtQuick
import Engine

// What can be taken now, or what is best: a blue plate in a golden rim that glows. `tag` is written on a golden plate on its upper
// edge.
Item {
    id: root
    property real radius: 56
    property string tag
    property bool glows: true
    property real rim: 9
    default property alias content: inside.data
    Glow { visible: root.glows; radius: root.radius; color: Theme.gold; strength: 0.55; spread: 50; drop: 0 }
    Flat { anchors.fill: parent; radius: root.radius; color: Theme.gold }
    PlateElement { anchors { fill: parent; margins: root.rim } radius: root.radius - root.rim; tone: Theme.row; toneDeep: Theme.frameDeep; rim: 0.25 }
    Item { id: inside; anchors { fill: parent; margins: root.rim } }
    Item {
        visible: root.tag !== ""
        width: Math.max(520, word.implicitWidth + 120)
        height: 128
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.top }
        Flat { anchors { fill: parent; margins: -6 } radius: 34; color: Theme.night }
        PlateElement { anchors.fill: parent; radius: 28; tone: Theme.goldLight; toneDeep: Theme.accent; rim: 0.7; depth: 14 }
        Caption { id: word; text: root.tag; size: Theme.heading; weight: Font.Black; color: Theme.medalInk; anchors { centerIn: parent; verticalCenterOffset: -8 } }
    }
}
