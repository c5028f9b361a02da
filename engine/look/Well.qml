import QtQuick
import Engine

// A hollow in a surface: values and fields lie in it.
GroupElement {
    id: root
    property real radius: Theme.radiusSmall
    property color color: Theme.surfaceLow
    default property alias content: inside.data
    Flat { anchors.fill: parent; radius: root.radius; color: root.color; opacity: 0.85 }
    Flat {
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; leftMargin: root.radius; rightMargin: root.radius }
        height: 2
        opacity: 0.07
    }
    Item { id: inside; anchors.fill: parent }
}
