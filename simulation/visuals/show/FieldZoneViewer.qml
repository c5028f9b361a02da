import QtQuick
import Engine

// Marks one of the 25 zones in which the match reckons, for whoever works on its play.
Rectangle {
    id: tile
    property rect zone
    property string name
    x: zone.x
    y: zone.y
    width: zone.width
    height: zone.height
    color: Qt.alpha(Theme.night, 0.25)
    border { color: Qt.alpha(Theme.accent, 0.6); width: 3 }
    Caption {
        text: tile.name
        size: Theme.tiny
        width: parent.width
        align: Text.AlignHCenter
        leastScale: 0.5
        anchors.centerIn: parent
    }
}
