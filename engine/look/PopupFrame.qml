import QtQuick
import Engine

// The body of a popup: a title on a lit band, and the content under it.
Panel {
    id: root
    property alias title: heading.text
    property alias titleCaption: heading
    property alias closeButton: close
    property alias closable: close.active
    property string icon
    property real titleHeight: 190
    default property alias inner: body.data
    width: 1500
    height: titleHeight + body.childrenRect.height + Theme.margin
    blocksInput: true

    PlateElement {
        width: parent.width
        height: root.titleHeight
        radius: root.radius
        tone: "#a011694a"
        toneDeep: "#0011694a"
        rim: 0.25
    }
    Row {
        height: root.titleHeight
        spacing: Theme.gap
        anchors.horizontalCenter: parent.horizontalCenter
        Icon { visible: root.icon !== ""; name: root.icon; tint: Theme.accent; size: 92; anchors.verticalCenter: parent.verticalCenter }
        Caption { id: heading; size: Theme.heading; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
    }
    IconButton {
        id: close
        symbol: "close"
        active: false
        width: 108
        height: 108
        symbolSize: 48
        anchors { left: parent.left; top: parent.top; margins: 40 }
    }
    Item {
        id: body
        anchors { left: parent.left; right: parent.right; top: parent.top; topMargin: root.titleHeight; leftMargin: Theme.margin; rightMargin: Theme.margin }
        height: childrenRect.height
    }
}
