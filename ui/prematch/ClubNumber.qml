import QtQuick
import Engine

// How strong a club is, in its own colour. What lies behind has that colour too, so the number stands on a plate: a dark
// one, or a light one where the colour is deep.
Caption {
    id: root
    readonly property real glare: 0.21 * Math.pow(color.r, 2.2) + 0.72 * Math.pow(color.g, 2.2) + 0.07 * Math.pow(color.b, 2.2)
    property color plate: glare < 0.18 ? Qt.alpha(Theme.light, 0.92) : Qt.alpha(Theme.night, 0.72)
    Behavior on plate { ColorAnimation { duration: 600 } } // Too slow for a flash of the number.
    weight: Font.Black
    align: Text.AlignHCenter
    Rectangle {
        z: -1
        radius: height * 0.3
        color: root.plate
        width: Math.min(root.implicitWidth, root.width) + root.size * 0.24
        height: root.size * 0.98
        anchors.centerIn: parent
    }
}
