import QtQuick
import Engine
import Screens.League

UpcomingGame {
    homeLogo: sides.homeLogo
    awayLogo: sides.awayLogo
    homeNameTxt: sides.homeName
    awayNameTxt: sides.awayName
    logoFallbackSprite: ":/club/logos/none.svg"
    width: parent ? parent.width : 0
    height: 236

    FixtureSides {
        id: sides
        anchors.fill: parent
        tone: Theme.surface
        Versus { size: 130; anchors.centerIn: parent }
    }
}
