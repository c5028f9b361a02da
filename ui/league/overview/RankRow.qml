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
    logoFallbackSprite: ":/icons/shield.svg"
    width: parent ? parent.width : 0
    height: 168

    component Number: Caption {
        width: 150
        align: Text.AlignHCenter
        weight: Font.Bold
        anchors.verticalCenter: parent.verticalCenter
    }
    PlateElement { anchors.fill: parent; radius: Theme.radiusSmall; tone: Theme.surface; toneDeep: Theme.surfaceLow; rim: 0.08 }
    GroupElement {
        id: mine
        anchors.fill: parent
        Glow { radius: Theme.radiusSmall; color: Theme.pitchLight; strength: 0.5; spread: 26; drop: 0 }
        PlateElement { anchors.fill: parent; radius: Theme.radiusSmall; tone: Theme.pitchLight; toneDeep: Theme.pitch; rim: 0.4 }
    }
    RankBadge { id: place; anchors { left: parent.left; leftMargin: Theme.gap; verticalCenter: parent.verticalCenter } }
    ImageElement {
        id: crest
        width: 112
        height: 112
        fit: ImageElement.Inside
        anchors { left: place.right; leftMargin: Theme.gap; verticalCenter: parent.verticalCenter }
    }
    Caption {
        id: name
        weight: Font.Bold
        leastScale: 0.75
        anchors { left: place.right; leftMargin: 112 + Theme.gap * 2; right: numbers.left; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
    }
    Row {
        id: numbers
        readonly property color ink: mine.active ? Theme.text : Theme.textSoft
        height: parent.height
        anchors { right: parent.right; rightMargin: Theme.gap }
        Number { id: played; color: numbers.ink }
        Number { id: difference; color: numbers.ink }
        Number { id: points; size: Theme.heading; weight: Font.Black }
    }
}
