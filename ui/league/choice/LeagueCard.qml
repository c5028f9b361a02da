pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common
import Screens.League

LeagueElement {
    id: root
    sound: "none"
    leagueIcon: icon
    leagueIconWhite: whiteIcon
    leagueNameTxt: name
    requiredPowerRoot: power
    requiredPowerTxt: powerNumber
    prereqRoot: before
    prereqContainer: beforeIcons
    matchRewardRoot: each
    matchRewardContainer: eachPrizes.row
    rewardContainer: champion.row
    selectButton: select
    selectBg: light
    entryFeeRoot: fee
    entryFeeIcon: feeIcon
    entryFeeTxt: feeNumber
    leagueIconTemplate: Component {
        LeagueIconElement {
            image: crest
            defaultLeagueSprite: ":/prizes/cup-gold.svg"
            width: 92
            height: 92
            ImageElement { id: crest; anchors.fill: parent; fit: ImageElement.Inside }
        }
    }
    prizeTemplate: Component { PrizeChip { size: Theme.heading } }
    defaultLeagueSprite: ":/prizes/cup-gold.svg"
    defaultLeagueWhiteSprite: ":/icons/trophy.svg"
    packFallbackSprite: ":/icons/pack.svg"
    width: 1360
    height: 2240

    component Heading: Caption { size: Theme.small; color: Theme.textSoft; width: parent.width; align: Text.AlignHCenter }
    component Demand: Well {
        default property alias values: line.data
        property alias caption: label.text
        width: (conditions.width - conditions.spacing) / 2
        height: 210
        Heading { id: label; y: 22 }
        Row { id: line; spacing: Theme.gap; height: 100; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 16 } }
    }

    GroupElement {
        id: light
        anchors.fill: parent
        Glow { radius: Theme.radius; color: Theme.pitchLight; strength: 0.7; spread: 60; drop: 0 }
    }
    Panel { anchors.fill: parent; raised: false }
    PlateElement {
        // The league's own light falls on the upper half.
        width: parent.width
        height: 960
        radius: Theme.radius
        tone: Qt.alpha(Theme.pitch, 0.75)
        toneDeep: Qt.alpha(Theme.pitch, 0)
        rim: 0.25
    }
    Item {
        id: crests
        width: 600
        height: 600
        y: 80
        anchors.horizontalCenter: parent.horizontalCenter
        ImageElement { id: whiteIcon; anchors.fill: parent; fit: ImageElement.Inside }
        ImageElement { id: icon; anchors.fill: parent; fit: ImageElement.Inside }
    }
    Caption {
        id: name
        size: Theme.title
        weight: Font.Black
        leastScale: 0.55
        align: Text.AlignHCenter
        anchors { left: parent.left; right: parent.right; top: crests.bottom; margins: Theme.margin; topMargin: Theme.space }
    }
    Column {
        // A league that asks and gives little shows it in the middle of the free room.
        readonly property real room: (fee.active ? fee.y : select.y) - name.y - name.height
        spacing: Theme.margin
        y: name.y + name.height + (room - height) / 2
        anchors { left: parent.left; right: parent.right; margins: Theme.margin }
        Row {
            id: conditions
            width: parent.width
            spacing: Theme.gap
            Demand {
                id: power
                caption: "قدرت تیم"
                Icon { name: "muscle"; tint: Theme.textSoft; size: 72; anchors.verticalCenter: parent.verticalCenter }
                Caption { id: powerNumber; size: Theme.heading; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
            }
            Demand {
                id: before
                caption: "پس از لیگ"
                Row { id: beforeIcons; anchors.verticalCenter: parent.verticalCenter }
            }
        }
        GroupElement {
            id: each
            width: parent.width
            height: 200
            Heading { id: eachLabel; text: "پاداش هر بازی" }
            PrizeRow { id: eachPrizes; size: Theme.heading; width: parent.width; anchors { top: eachLabel.bottom; topMargin: Theme.gap } }
        }
        Item {
            visible: champion.row.width > 0
            width: parent.width
            height: 200
            Heading { id: championLabel; text: "جایزهٔ قهرمان"; color: Theme.gold }
            PrizeRow { id: champion; width: parent.width; size: Theme.heading; anchors { top: championLabel.bottom; topMargin: Theme.gap } }
        }
    }
    GroupElement {
        id: fee
        width: feeLine.width
        height: 90
        anchors { horizontalCenter: parent.horizontalCenter; bottom: select.top; bottomMargin: Theme.gap }
        Row {
            id: feeLine
            height: parent.height
            spacing: Theme.gap
            Caption { text: "هزینهٔ ورود"; color: Theme.textSoft; anchors.verticalCenter: parent.verticalCenter }
            ImageElement { id: feeIcon; width: 84; height: 84; fit: ImageElement.Inside; anchors.verticalCenter: parent.verticalCenter }
            Caption { id: feeNumber; size: Theme.heading; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
        }
    }
    GameButton {
        id: select
        tone: root.selected ? Theme.accent : Theme.surfaceHigh
        toneDeep: root.selected ? Theme.accentDeep : Theme.surface
        ink: root.selected ? Theme.accentInk : Theme.textSoft
        glows: root.selected
        caption: "ورود به لیگ"
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.margin }
    }
}
