import QtQuick
import Engine
import Screens.Common

// The dashed shield of a place in the team.
SquadPlayerHolder {
    id: root
    property alias code: label
    positionText: label
    ImageElement { anchors.fill: parent; source: ":/squad/holder.svg" }
    Caption {
        id: label
        size: root.width * 0.286
        weight: Font.Black
        color: Theme.light
        opacity: 0.85
        anchors { centerIn: parent; verticalCenterOffset: -root.height * 0.02 }
    }
}
