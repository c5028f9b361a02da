import QtQuick
import Engine

GameButton {
    id: root
    property string symbol
    property real symbolSize: width * 0.52
    implicitWidth: Theme.touch
    implicitHeight: Theme.touch
    radius: width / 2
    depth: 8
    Icon { anchors.centerIn: parent; name: root.symbol; size: root.symbolSize; tint: root.lettering }
}
