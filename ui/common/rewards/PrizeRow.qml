import QtQuick
import Engine

// Prizes side by side, in the middle; a long row shrinks to fit.
Item {
    id: root
    property alias row: prizes
    property int size: Theme.body
    implicitHeight: size * 1.7
    Row {
        id: prizes
        spacing: Theme.space
        anchors.centerIn: parent
        scale: Math.min(1, root.width / Math.max(width, 1))
    }
}
