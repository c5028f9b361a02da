import QtQuick
import Engine
import Screens.Shop

SectionElement {
    id: root
    titleTxt: title
    contentRoot: grid
    timerRoot: clock
    timerText: countdown
    implicitWidth: grid.width
    implicitHeight: grid.y + grid.height

    Caption { id: title; size: Theme.body; weight: Font.Black; anchors { left: parent.left; top: parent.top } }
    GroupElement {
        id: clock
        width: countdown.implicitWidth + 70
        height: 60
        anchors { right: parent.right; verticalCenter: title.verticalCenter }
        Icon { name: "time"; size: 48; tint: Theme.textSoft; anchors { left: parent.left; verticalCenter: parent.verticalCenter } }
        Caption { id: countdown; size: Theme.tiny; color: Theme.textSoft; anchors { right: parent.right; verticalCenter: parent.verticalCenter } }
    }
    CellGrid { id: grid; section: root; y: title.text ? title.height + Theme.gap : 0 }
}
