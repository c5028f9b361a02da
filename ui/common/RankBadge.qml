import QtQuick
import Engine

// A place in a table on its shield. The first three are of light metal and want dark numbers.
Item {
    id: root
    property alias picture: shield
    property alias number: rank
    readonly property string plain: ":/prizes/rank-default.svg"
    readonly property bool isPodium: shield.source !== "" && shield.source !== plain
    readonly property bool isFirst: shield.source.includes("gold")
    // The metal's light, for the row that it stands in.
    readonly property color metal: isFirst ? Theme.gold : shield.source.includes("silver") ? Theme.silver : Theme.bronze
    width: 124
    height: width
    ImageElement { id: shield; anchors.fill: parent; fit: ImageElement.Inside }
    Caption {
        id: rank
        size: root.height * 0.42
        weight: Font.Black
        color: root.isPodium ? Theme.accentInk : Theme.text
        anchors { centerIn: parent; verticalCenterOffset: -4 }
    }
}
