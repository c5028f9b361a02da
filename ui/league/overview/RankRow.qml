import QtQuick
import Engine
import Screens.Common
import Screens.League

RankElement {
    id: root
    rankBackground: place.picture
    rankTxt: place.number
    logo: crest
    nameTxt: name
    playedTxt: played
    goalDifferenceTxt: difference
    pointsTxt: points
    myRow: mine
    goldSprite: ":/prizes/rank-gold.svg"
    silverSprite: ":/prizes/rank-silver.svg"
    bronzeSprite: ":/prizes/rank-bronze.svg"
    defaultSprite: place.plain
    logoFallbackSprite: ":/club/logos/none.svg"
    width: parent ? parent.width : 0
    height: 286

    component Number: Caption {
        width: 146
        align: Text.AlignHCenter
        weight: Font.Bold
        anchors.verticalCenter: parent.verticalCenter
    }
    PlateElement { anchors.fill: parent; radius: Theme.radius; tone: Theme.frame; toneDeep: Theme.frameDeep; rim: 0.25 }
    ImageElement { visible: place.isPodium; source: ":/scenery/edge.svg"; tint: Qt.alpha(place.metal, 0.5); width: parent.width * 0.52; height: parent.height; anchors.left: parent.left }
    GroupElement {
        id: mine
        anchors { fill: parent; leftMargin: -24; rightMargin: -24 }
        Glow { radius: Theme.radius; color: Theme.pitchLight; strength: 0.8; spread: 50; drop: 0 }
        PlateElement { anchors.fill: parent; radius: Theme.radius; tone: Theme.greenGround; toneDeep: Theme.pitch; rim: 0.5; depth: 12 }
    }
    RankBadge { id: place; width: Math.min(214, root.height * 0.75); anchors { left: parent.left; leftMargin: 26; verticalCenter: parent.verticalCenter } }
    ImageElement { id: crest; width: Math.min(206, root.height * 0.72); height: width; fit: ImageElement.Inside; anchors { left: place.right; leftMargin: 14; verticalCenter: parent.verticalCenter } }
    Caption {
        id: name
        size: 74
        weight: Font.Black
        leastScale: 0.6
        anchors { left: crest.right; leftMargin: Theme.space; right: numbers.left; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
    }
    Row {
        id: numbers
        readonly property color ink: mine.active ? Theme.text : Theme.textOnBlue
        height: parent.height
        anchors { right: parent.right; rightMargin: 16 }
        Number { id: played; color: numbers.ink }
        Number { id: difference; color: numbers.ink }
        Number { id: points; width: 176; size: 104; weight: Font.Black; color: place.number.text === "1" && !mine.active ? Theme.gold : Theme.text }
    }
}
