import QtQuick
import Engine

ToggleElement {
    id: root
    implicitWidth: 190
    implicitHeight: 104
    Rectangle { anchors.fill: parent; radius: height / 2; color: Theme.surfaceLow }
    PlateElement {
        anchors.fill: parent
        radius: height / 2
        tone: Theme.pitch
        toneDeep: Theme.pitchLight
        opacity: root.on ? 1 : 0
        Behavior on opacity { NumberAnimation { duration: 130 } }
    }
    Rectangle {
        width: parent.height - 20
        height: width
        radius: width / 2
        y: 10
        x: root.on ? 10 : parent.width - width - 10
        color: root.on ? Theme.light : Theme.textFaint
        Behavior on x { NumberAnimation { duration: 130; easing.type: Easing.OutQuad } }
    }
}
