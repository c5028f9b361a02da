import QtQuick
import Engine

// Prizes side by side, in the middle or at the end of the line; a long row shrinks to fit.
Item {
    id: root
    property alias row: prizes
    property int size: Theme.body
    property bool atEnd: false
    implicitHeight: size * 1.7
    Row {
        id: prizes
        spacing: Theme.space
        scale: Math.min(1, root.width / Math.max(width, 1))
        // Reading ends on the left.
        x: root.atEnd ? 0 : (root.width - width) / 2
        transformOrigin: root.atEnd ? Item.Left : Item.Center
        anchors.verticalCenter: parent.verticalCenter
    }
}
