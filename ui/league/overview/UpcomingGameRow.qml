import QtQuick
import Engine
import Screens.League

UpcomingGame {
    homeLogo: sides.homeLogo
    awayLogo: sides.awayLogo
    homeNameTxt: sides.homeName
    awayNameTxt: sides.awayName
    logoFallbackSprite: ":/icons/shield.svg"
    width: parent ? parent.width : 0
    height: 200

    FixtureSides {
        id: sides
        anchors.fill: parent
        tone: Theme.surfaceLow
        Icon { name: "time"; tint: Theme.textFaint; size: 92; anchors.centerIn: parent }
    }
}
