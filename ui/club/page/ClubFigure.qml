import QtQuick
import Engine

// A number of the club's history beside its shirt.
Item {
    id: root
    property string symbol
    property color tint
    property string label
    readonly property alias number: figure
    width: 440
    height: 290
    Column {
        width: parent.width
        Icon { name: root.symbol; tint: root.tint; size: 84; anchors.horizontalCenter: parent.horizontalCenter }
        Caption { id: figure; size: 110; weight: Font.Black; height: 124; width: Math.min(implicitWidth, root.width - 20); leastScale: 0.5; anchors.horizontalCenter: parent.horizontalCenter }
        Caption { text: root.label; size: Theme.small; weight: Font.Bold; color: Theme.textSoft; anchors.horizontalCenter: parent.horizontalCenter }
    }
}
