import QtQuick
import Engine

ScrollElement {
    id: root
    default property alias inner: holder.data
    property bool sideways: false
    // False for a row whose things shine or fly beyond it.
    property alias clips: flick.clip
    property alias contentHeight: flick.contentHeight
    property alias contentWidth: flick.contentWidth
    readonly property alias atFoot: flick.atYEnd
    area: flick
    content: holder
    beginning: flick.beginning
    Flickable {
        id: flick
        // A row that is read from right to left begins at its right end, however long it grows.
        readonly property real beginning: root.sideways && LayoutMirroring.enabled ? Math.max(contentWidth - width, 0) : 0
        property real formerBeginning: 0
        onBeginningChanged: {
            contentX = Math.max(0, Math.min(contentX + beginning - formerBeginning, beginning)) // No gap when it shrank.
            formerBeginning = beginning
        }
        anchors.fill: parent
        clip: true
        contentWidth: root.sideways ? holder.childrenRect.width : width
        contentHeight: root.sideways ? height : holder.childrenRect.height
        flickableDirection: root.sideways ? Flickable.HorizontalFlick : Flickable.VerticalFlick
        boundsBehavior: Flickable.DragOverBounds
        Item { id: holder; width: root.sideways ? childrenRect.width : flick.width; height: childrenRect.height }
    }
}
