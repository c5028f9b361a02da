import QtQuick
import Engine

SliderElement {
    id: root
    implicitWidth: 900
    implicitHeight: 110
    ProgressBar { width: parent.width; anchors.verticalCenter: parent.verticalCenter; value: root.value; height: 30 }
    Flat {
        width: 76
        height: 76
        radius: 38
        anchors.verticalCenter: parent.verticalCenter
        x: (root.mirrored ? 1 - root.value : root.value) * (parent.width - width)
        color: Theme.light
        Glow { radius: 38; spread: 14; drop: 4; z: -1 }
    }
}
