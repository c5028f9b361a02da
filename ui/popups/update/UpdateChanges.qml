import QtQuick
import Engine

// What is new: as high as its text, and no higher than a third of the screen.
Well {
    id: root
    property alias caption: lines
    width: parent.width
    height: Math.min(inside.height + Theme.space * 2, 1100)
    Scroller {
        anchors { fill: parent; margins: Theme.space }
        Column {
            id: inside
            width: parent.width
            spacing: Theme.gap
            Row {
                width: parent.width
                spacing: Theme.gap
                Icon { name: "sparkles"; tint: Theme.accent; size: 60; anchors.verticalCenter: parent.verticalCenter }
                Caption { text: "تازه‌ها"; weight: Font.Bold; anchors.verticalCenter: parent.verticalCenter }
            }
            Caption { id: lines; width: parent.width; wrap: Text.WordWrap; color: Theme.textSoft; size: Theme.small; lineHeight: 1.3 }
        }
    }
}
