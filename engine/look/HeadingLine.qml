pragma ComponentBehavior: Bound
import QtQuick
import Engine

// A heading with a line of light on either side.
Row {
    id: root
    property alias text: label.text
    property alias label: label
    property alias size: label.size
    property color light: Theme.pitchLight
    property real reach: 190
    spacing: Theme.space
    component Beam: Item {
        property bool turned: false
        width: root.reach
        height: 12
        anchors.verticalCenter: parent.verticalCenter
        LightStrip {
            anchors.fill: parent
            fading: true
            thickness: 26
            color: root.light
            core: Qt.lighter(root.light, 1.3)
            bend: 0
            points: parent.turned ? [Qt.point(width, 6), Qt.point(0, 6)] : [Qt.point(0, 6), Qt.point(width, 6)]
        }
    }
    Beam { turned: true }
    Caption { id: label; size: Theme.title; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
    Beam { }
}
