pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common
import Screens.League

PrizeElement {
    id: root
    rankBackground: place.picture
    rankTxt: place.number
    prizeContainer: prizes.row
    prizeTemplate: Component { PrizeChip { size: Theme.small } }
    goldSprite: ":/prizes/rank-gold.svg"
    silverSprite: ":/prizes/rank-silver.svg"
    bronzeSprite: ":/prizes/rank-bronze.svg"
    defaultSprite: place.plain
    packFallbackSprite: ":/icons/pack.svg"
    width: parent ? parent.width : 0
    height: 150

    Well { anchors.fill: parent }
    RankBadge { id: place; anchors { left: parent.left; leftMargin: Theme.gap; verticalCenter: parent.verticalCenter } }
    PrizeRow { id: prizes; anchors { left: place.right; right: parent.right; verticalCenter: parent.verticalCenter; margins: Theme.gap } }
}
