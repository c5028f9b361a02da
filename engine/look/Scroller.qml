import QtQuick
import Engine

ScrollElement {
    id: root
    default property alias inner: holder.data
    property bool sideways: false
    property alias contentHeight: flick.contentHeight
    property alias contentWidth: flick.contentWidth
    area: flick
    content: holder
    Flickable {
        id: flick
        anchors.fill: parent
        clip: true
        contentWidth: root.sideways ? holder.childrenRect.width : width
        contentHeight: root.sideways ? height : holder.childrenRect.height
        flickableDirection: root.sideways ? Flickable.HorizontalFlick : Flickable.VerticalFlick
        boundsBehavior: Flickable.DragOverBounds
        Item { id: holder; width: root.sideways ? childrenRect.width : flick.width; height: childrenRect.height }
    }
}
