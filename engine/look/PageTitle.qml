import QtQuick
import Engine

// What a page is called, and the way back, in the line under the balances.
Item {
    id: root
    property alias title: heading.text
    property alias backButton: back
    anchors { left: parent.left; right: parent.right; top: parent.top; topMargin: 210; leftMargin: Theme.margin; rightMargin: Theme.margin }
    height: back.height
    IconButton { id: back; symbol: "back"; anchors.left: parent.left }
    Caption { id: heading; size: Theme.title; weight: Font.Black; anchors.centerIn: parent }
}
