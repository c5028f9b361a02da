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
    prizeTemplate: Component { PrizeChip { size: root.isFirst ? 92 : place.isPodium ? 76 : 60 } }
    goldSprite: ":/prizes/rank-gold.svg"
    silverSprite: ":/prizes/rank-silver.svg"
    bronzeSprite: ":/prizes/rank-bronze.svg"
    defaultSprite: place.plain
    packFallbackSprite: ":/prizes/pack.svg"
    width: parent ? parent.width : 0
    height: isFirst ? 300 : place.isPodium ? 230 : 176
    readonly property bool isFirst: place.isFirst

    GoldPanel { visible: root.isFirst; glows: false; anchors.fill: parent; radius: Theme.radius + 9 }
    PlateElement { visible: !root.isFirst; anchors.fill: parent; radius: Theme.radius; tone: place.isPodium ? Theme.row : Theme.surface; toneDeep: Theme.rowDeep; rim: 0.25 }
    ImageElement {
        visible: place.isPodium; source: ":/scenery/edge.svg"; tint: Qt.alpha(place.metal, 0.5); width: parent.width * 0.5
        anchors { left: parent.left; top: parent.top; bottom: parent.bottom; margins: root.isFirst ? 9 : 0 }
    }
    RankBadge { id: place; width: root.height * 0.72; anchors { left: parent.left; leftMargin: 36; verticalCenter: parent.verticalCenter } }
    PrizeRow { id: prizes; atEnd: true; anchors { left: place.right; right: parent.right; verticalCenter: parent.verticalCenter; margins: Theme.gap; rightMargin: 48 } }
}
