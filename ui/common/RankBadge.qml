import QtQuick
import Engine

// A place in a table on its shield. The first three are of light metal and want dark numbers.
Item {
    id: root
    property alias picture: shield
    property alias number: rank
    readonly property string plain: ":/prizes/rank-default.svg"
    width: 124
    height: 124
    ImageElement { id: shield; anchors.fill: parent; fit: ImageElement.Inside }
    Caption {
        id: rank
        size: root.height * 0.38
        weight: Font.Black
        color: shield.source === root.plain ? Theme.text : Theme.accentInk
        anchors { centerIn: parent; verticalCenterOffset: -4 }
    }
}
