pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common

// Up to a handful of players side by side.
FeaturedPlayersView {
    id: root
    property real cardWidth: 300
    playersContainer: strip
    playerElement: Component { PlayerCard { width: root.cardWidth } }
    implicitWidth: strip.width
    implicitHeight: strip.height
    Row { id: strip; spacing: Theme.gap; anchors.horizontalCenter: parent.horizontalCenter }
}
