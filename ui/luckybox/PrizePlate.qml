import QtQuick
import Engine
import Screens.Luckybox

// What was in the chest, on a golden plate with a band across its upper edge. More prizes than it is wide scroll.
GroupElement {
    id: root
    readonly property alias scroll: scroller
    readonly property alias content: prizes
    readonly property alias shine: sweep
    height: 500
    blocksInput: true
    ImageElement { source: ":/luckybox/plate.svg"; border: 90; anchors.fill: parent }
    Scroller {
        id: scroller
        sideways: true
        height: 269
        width: Math.min(prizes.width, root.width - 50)
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.verticalCenter; verticalCenterOffset: 34 }
        Row { id: prizes; spacing: 25 }
    }
    ImageElement { source: ":/luckybox/band.svg"; width: 600; height: 131; anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.top; verticalCenterOffset: 10 } }
    Caption { text: "جایزهٔ تو"; size: 55; weight: Font.Black; color: Theme.accentInk; anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.top; verticalCenterOffset: 2 } }
    SweepLight { id: sweep; anchors { fill: parent; margins: 6 } radius: 50 }
}
