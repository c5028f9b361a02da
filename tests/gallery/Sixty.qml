import QtQuick
import Engine
import Screens.Common

// A collection as it fills from the server.
Item {
    PageBackground {}
    Scroller {
        objectName: "list"
        anchors { fill: parent; margins: Theme.margin }
        FeaturedPlayersView {
            objectName: "cards"
            width: parent.width
            height: grid.height
            playersContainer: grid
            playerElement: Component { PlayerCard { width: 310 } }
            Grid { id: grid; columns: 5; spacing: 30 }
        }
    }
}
