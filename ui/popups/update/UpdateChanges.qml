import QtQuick
import Engine

// What is new: as high as its text, and no higher than a third of the screen.
Well {
    id: root
    property alias caption: lines
    width: parent.width
    height: Math.min(inside.height + Theme.space * 2, 1000)
    radius: 56
    color: Theme.hollow
    Scroller {
        anchors { fill: parent; margins: Theme.space; leftMargin: 56; rightMargin: 56 }
        Column {
            id: inside
            width: parent.width
            spacing: Theme.gap
            Row {
                width: parent.width
                spacing: Theme.gap
                Icon { name: "sparkles"; tint: Theme.gold; size: 72; anchors.verticalCenter: parent.verticalCenter }
                Caption { text: "در این نسخه"; weight: Font.Black; color: Theme.gold; anchors.verticalCenter: parent.verticalCenter }
            }
            Caption { id: lines; width: parent.width; wrap: Text.WordWrap; lineHeight: 1.4 }
        }
    }
}
