import QtQuick
import Engine
import Screens.Popups

EmblemElement {
    id: root
    iconImage: picture
    tick: mark
    width: 450
    height: 430
    scale: pressed ? 0.95 : 1
    Behavior on scale { NumberAnimation { duration: 90 } }
    readonly property alias sprite: picture.source
    readonly property alias chosen: mark.active

    Well { anchors.fill: parent; radius: 56; color: Theme.hollow }
    GroupElement {
        id: mark
        anchors.fill: parent
        GoldPanel { anchors.fill: parent }
        Seal { size: 108; anchors { right: parent.right; top: parent.top; margins: -26 } }
    }
    ImageElement { id: picture; fit: ImageElement.Inside; anchors { fill: parent; margins: mark.active ? 34 : 62 } }
}
