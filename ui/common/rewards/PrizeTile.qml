import QtQuick
import Engine
import Screens.Common

// A prize as large as it deserves, its amount on a white pill.
Item {
    id: root
    property real size: 310
    readonly property alias picture: art.picture
    readonly property alias number: label
    width: Math.max(size * 1.1, pill.width + 16)
    height: size + size * 0.4
    PrizeArt { id: art; amount: label.text; width: root.size; height: root.size; anchors.horizontalCenter: parent.horizontalCenter }
    PlateElement {
        id: pill
        width: Math.max(label.implicitWidth + root.size * 0.24, root.size * 0.58)
        height: root.size * 0.34
        radius: height / 2
        tone: Theme.night
        toneDeep: Theme.night
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom }
        PlateElement { anchors { fill: parent; margins: 5 } radius: height / 2; tone: Theme.text; toneDeep: Theme.text }
        Caption { id: label; size: root.size * 0.25; weight: Font.Black; color: Theme.surface; anchors.centerIn: parent }
    }
}
