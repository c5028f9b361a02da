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
    logoFallbackSprite: ":/club/logos/none.svg"
    width: parent ? parent.width : 0
    height: 236

    component Goals: Caption { width: 146; align: Text.AlignHCenter; size: 124; weight: Font.Black; color: Theme.accentInk; anchors.verticalCenter: parent.verticalCenter }
    FixtureSides {
        id: sides
        anchors.fill: parent
        Item {
            width: 300
            height: 160
            anchors.centerIn: parent
            Flat { anchors { fill: parent; margins: -7 } radius: 40; color: Theme.night }
            PlateElement { anchors.fill: parent; radius: 34; tone: Theme.goldLight; toneDeep: Theme.accent; rim: 0.7; depth: 8 }
            Row {
                height: parent.height - 8
                anchors.horizontalCenter: parent.horizontalCenter
                Goals { id: homeGoals }
                Flat { width: 4; height: 110; color: Theme.accentInk; opacity: 0.3; anchors.verticalCenter: parent.verticalCenter }
                Goals { id: awayGoals }
            }
        }
    }
}
