import QtQuick
import Engine

// A price on a button, whose currency can change: the dark ground keeps white and red readable.
GroupElement {
    id: root
    readonly property alias picture: sign
    readonly property alias label: number
    property alias symbol: sign.source
    property int size: 62
    implicitWidth: row.width + size * 0.8
    implicitHeight: size * 1.6
    width: implicitWidth
    height: implicitHeight
    Flat { anchors.fill: parent; radius: Math.min(height / 2, Theme.radiusSmall + 6); color: Theme.surfaceLow }
    Row {
        id: row
        spacing: root.size * 0.25
        anchors.centerIn: parent
        ImageElement { id: sign; width: root.size * 1.1; height: width; fit: ImageElement.Inside; anchors.verticalCenter: parent.verticalCenter }
        Caption { id: number; size: root.size; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
    }
}
