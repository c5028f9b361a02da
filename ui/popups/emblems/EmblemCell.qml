import QtQuick
import Engine
import Screens.Popups

EmblemElement {
    id: root
    iconImage: picture
    tick: mark
    width: 424
    height: 424
    scale: pressed ? 0.95 : 1
    Behavior on scale { NumberAnimation { duration: 90 } }

    Well { anchors.fill: parent; radius: Theme.radius }
    GroupElement {
        id: mark
        anchors.fill: parent
        Glow { color: Theme.accent; spread: 20; strength: 0.5; drop: 0 }
        Rectangle { anchors.fill: parent; radius: Theme.radius; color: Theme.surfaceHigh; border { width: 8; color: Theme.accent } }
        Medallion { name: "check"; tone: Theme.accent; ink: Theme.accentInk; width: 92; height: 92; anchors { right: parent.right; top: parent.top; margins: -14 } }
    }
    ImageElement { id: picture; fit: ImageElement.Inside; anchors { fill: parent; margins: 52 } }
}
