import QtQuick
import Engine
import Screens.Shop

// A shelf: what stands on it, when it is filled again, and its products.
SectionElement {
    id: root
    property string currency
    titleTxt: title
    contentRoot: grid
    timerRoot: clock
    timerText: clock.label
    width: parent.width
    implicitHeight: heading.height + grid.height

    Item {
        id: heading
        width: parent.width
        height: 124
        Row {
            anchors { left: parent.left; verticalCenter: parent.verticalCenter }
            spacing: Theme.gap
            ImageElement {
                visible: root.currency !== ""; source: root.currency ? ":/prizes/" + root.currency + ".svg" : ""
                fit: ImageElement.Inside; width: 84; height: 84; anchors.verticalCenter: parent.verticalCenter
            }
            Caption { id: title; size: Theme.heading; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
        }
        ClockPill { id: clock; tint: Theme.textOnBlue; anchors { right: parent.right; verticalCenter: parent.verticalCenter } }
    }
    CellGrid { id: grid; section: root; anchors { left: parent.left; top: heading.bottom } }
}
