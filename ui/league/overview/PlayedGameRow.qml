import QtQuick
import Engine
import Screens.League

PlayedGame {
    homeLogo: sides.homeLogo
    awayLogo: sides.awayLogo
    homeNameTxt: sides.homeName
    awayNameTxt: sides.awayName
    homeResultTxt: homeGoals
    awayResultTxt: awayGoals
    logoFallbackSprite: ":/icons/shield.svg"
    width: parent ? parent.width : 0
    height: 200

    component Goals: Caption { width: 100; align: Text.AlignHCenter; size: Theme.title; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
    FixtureSides {
        id: sides
        anchors.fill: parent
        Row {
            height: parent.height
            anchors.horizontalCenter: parent.horizontalCenter
            Goals { id: homeGoals }
            Caption { text: "–"; color: Theme.textFaint; size: Theme.heading; anchors.verticalCenter: parent.verticalCenter }
            Goals { id: awayGoals }
        }
    }
}
