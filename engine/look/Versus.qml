import QtQuick
import Engine

// Between two clubs that are about to meet.
Item {
    id: root
    property real size: 150
    implicitWidth: letters.implicitWidth + size * 0.25
    implicitHeight: letters.implicitHeight
    Lettering {
        id: letters
        text: "VS"
        size: root.size
        width: implicitWidth
        height: implicitHeight
        anchors.centerIn: parent
        transform: Matrix4x4 { matrix: Qt.matrix4x4(1, -0.2, 0, letters.height * 0.1, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1) }
    }
}
