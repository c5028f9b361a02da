import QtQuick
import Engine

// A man's level.
ImageElement {
    id: root
    readonly property alias number: rank
    source: ":/prizes/rank-default.svg"
    height: width * 1.1
    fit: ImageElement.Inside
    Caption { id: rank; size: root.width * 0.5; weight: Font.Black; anchors { centerIn: parent; verticalCenterOffset: -root.height * 0.04 } }
}
