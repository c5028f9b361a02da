import QtQuick
import Engine
import Screens.Common

// Fills from where reading starts, in the colour of its band.
EnergyBarElement {
    id: root
    readonly property real rimWidth: Math.max(height * 0.12, 2)
    PlateElement { anchors.fill: parent; radius: height / 2; tone: root.color; toneDeep: root.color }
    PlateElement { anchors { fill: parent; margins: root.rimWidth } radius: height / 2; tone: Theme.shade; toneDeep: Theme.night }
    PlateElement {
        // Even the last of it is seen.
        width: Math.max((parent.width - 4 * root.rimWidth) * root.value, height)
        visible: root.value > 0
        anchors { left: parent.left; top: parent.top; bottom: parent.bottom; margins: root.rimWidth * 2 }
        radius: height / 2
        tone: Qt.lighter(root.color, 1.25)
        toneDeep: root.color
        rim: 0.3
    }
}
