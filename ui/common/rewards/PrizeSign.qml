import QtQuick
import Engine
import Screens.Common

// A prize in a line: its picture and how many.
Item {
    id: root
    property int size: Theme.body
    readonly property alias picture: art.picture
    readonly property alias number: label
    width: art.width + label.width + 14
    height: size * 1.7
    PrizeArt { id: art; amount: label.text; width: root.height; height: root.height; anchors { left: parent.left; verticalCenter: parent.verticalCenter } }
    Caption { id: label; size: root.size; weight: Font.Black; anchors { left: art.right; leftMargin: 14; verticalCenter: parent.verticalCenter } }
}
