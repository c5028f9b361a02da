import QtQuick
import Engine

ToggleElement {
    id: root
    implicitWidth: 260
    implicitHeight: 136
    Flat { anchors.fill: parent; radius: height / 2; color: Theme.night }
    Flat { anchors { fill: parent; margins: 8 } radius: height / 2; color: Theme.frame }
    PlateElement {
        anchors { fill: parent; margins: 8 }
        radius: height / 2
        tone: Theme.pitch
        toneDeep: Theme.chosenLight
        opacity: root.on ? 1 : 0
        Behavior on opacity { NumberAnimation { duration: 130 } }
    }
    PlateElement {
        width: parent.height - 24
        height: width
        radius: width / 2
        y: 12
        x: root.on ? 12 : parent.width - width - 12
        tone: root.on ? Theme.light : Theme.textSoft
        toneDeep: root.on ? Theme.textOnBlue : Theme.textFaint
        Behavior on x { NumberAnimation { duration: 130; easing.type: Easing.OutQuad } }
    }
}
