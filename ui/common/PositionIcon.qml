import QtQuick
import Engine
import Screens.Common

// Where somebody plays, as a picture that a list of cards can afford.
SquadPositionElement {
    implicitHeight: 56
    width: height * 90 / 56
    categoryIcon: icon
    ImageElement { id: icon; anchors.fill: parent }
}
