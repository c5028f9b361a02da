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
    rewardContainer: champion
    selectButton: select
    selectBg: light
    entryFeeRoot: fee
    entryFeeIcon: feeIcon
    entryFeeTxt: feeNumber
    unselectedScale: 0.92
    leagueIconTemplate: Component {
        LeagueIconElement {
            image: crest
            defaultLeagueSprite: ":/prizes/cup-gold.svg"
            width: 110
            height: 110
            ImageElement { id: crest; anchors.fill: parent; fit: ImageElement.Inside }
        }
    }
    prizeTemplate: Component {
        // Large for the champion, small for each match.
        CurrencyPrizeElement {
            id: prize
            readonly property bool grand: parent === champion
            image: grand ? tile.picture : chip.picture
            amountText: grand ? tile.number : chip.number
            width: grand ? tile.width : chip.width
            height: grand ? tile.height : chip.height
            PrizeTile { id: tile; visible: prize.grand; size: 310 }
            PrizeSign { id: chip; visible: !prize.grand; size: Theme.title }
        }
    }
    defaultLeagueSprite: ":/prizes/cup-gold.svg"
    defaultLeagueWhiteSprite: ":/icons/trophy.svg"
    packFallbackSprite: ":/prizes/pack.svg"
    width: 1440

    component Demand: Well {
        default property alias values: line.data
        property alias caption: label.text
        width: (conditions.width - conditions.spacing) / 2
        height: 230
        radius: Theme.radius
        color: Theme.hollow
        Caption { id: label; size: Theme.small; color: Theme.textOnBlue; y: 24; anchors.horizontalCenter: parent.horizontalCenter }
        Row { id: line; spacing: Theme.gap; height: 110; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 22 } }
    }

    GroupElement {
        id: light
        anchors.fill: parent
        Glow { radius: 84; color: Theme.pitchLight; strength: 0.9; spread: 70; drop: 0 }
    }
    PlateElement {
        anchors.fill: parent
        radius: 84
        depth: 16
        rim: 0.35
        tone: root.selected ? Theme.chosen : Theme.frame
        toneDeep: root.selected ? Theme.chosenDeep : Theme.frameDeep
    }
    Item {
        // Its rays reach to the card's edges, and no further.
        clip: true
        anchors { fill: parent; margins: 8 }
        LightRays { width: 2200; height: 2200; anchors.horizontalCenter: parent.horizontalCenter; y: stage.y + 400 * stage.scale - 1108; color: Qt.alpha(Theme.light, root.selected ? 0.22 : 0.07) }
    }
    Item {
        // Crest, plinth and name take the room above the facts.
        id: stage
        width: 1440
        height: 1400
        readonly property real room: facts.y - 70
        y: 70 + Math.max(0, room - height * scale) / 2
        transformOrigin: Item.Top
        scale: Math.min(1.08, room / height)
        anchors.horizontalCenter: parent.horizontalCenter
        Plinth { width: 1180; height: 570; light: "green"; y: 590; anchors.horizontalCenter: parent.horizontalCenter }
        Item {
            width: 690
            height: 690
            y: 16
            anchors.horizontalCenter: parent.horizontalCenter
            ImageElement { id: whiteIcon; anchors.fill: parent; fit: ImageElement.Inside }
            ImageElement { id: icon; anchors.fill: parent; fit: ImageElement.Inside }
        }
        Caption { id: name; size: 116; weight: Font.Black; leastScale: 0.55; align: Text.AlignHCenter; width: 1220; y: 1130; anchors.horizontalCenter: parent.horizontalCenter }
    }
    Column {
        id: facts
        spacing: 30
        anchors { left: parent.left; right: parent.right; bottom: select.top; margins: Theme.margin; bottomMargin: 44 }
        Row {
            id: conditions
            width: parent.width
            spacing: 32
            Demand {
                id: power
                caption: "قدرت لازم"
                Icon { name: "muscle"; tint: Theme.accent; size: 92; anchors.verticalCenter: parent.verticalCenter }
                Caption { id: powerNumber; size: Theme.title; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
            }
            Demand {
                id: before
                caption: "پیش‌نیاز"
                Row { id: beforeIcons; anchors.verticalCenter: parent.verticalCenter }
            }
        }
        GoldPanel {
            visible: champion.width > 0
            width: parent.width
            height: 620
            glows: root.selected
            Row {
                spacing: Theme.gap
                y: 30
                anchors.horizontalCenter: parent.horizontalCenter
                Icon { name: "trophy"; size: 84; tint: Theme.gold; anchors.verticalCenter: parent.verticalCenter }
                Caption { text: "جایزهٔ قهرمان"; size: Theme.heading; weight: Font.Black; color: Theme.gold; anchors.verticalCenter: parent.verticalCenter }
            }
            Row {
                id: champion
                y: 130 + (460 - height) / 2
                scale: Math.min(1, (root.width - 180) / Math.max(width, 1))
                anchors.horizontalCenter: parent.horizontalCenter
            }
        }
        GroupElement {
            id: each
            width: parent.width
            height: 170
            Well { anchors.fill: parent; radius: Theme.radius; color: Theme.hollow }
            Caption { id: eachLabel; text: "جایزهٔ هر بازی"; weight: Font.Bold; color: Theme.textOnBlue; anchors { left: parent.left; leftMargin: 48; verticalCenter: parent.verticalCenter } }
            PrizeRow {
                id: eachPrizes; size: Theme.title; atEnd: true
                anchors { left: eachLabel.right; right: parent.right; rightMargin: 48; leftMargin: Theme.gap; verticalCenter: parent.verticalCenter }
            }
        }
    }
    GameButton {
        id: select
        implicitHeight: 230
        radius: 64
        depth: 22
        size: 92
        weight: Font.Black
        tone: root.selected ? Theme.accent : Theme.row
        toneDeep: root.selected ? Theme.accentDeep : Theme.rowDeep
        ink: root.selected ? Theme.accentInk : Theme.textOnBlue
        glows: root.selected
        caption: "ورود به لیگ"
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.margin; bottomMargin: Theme.margin + 20 }
        over: RunningLight { anchors.fill: parent; radius: select.radius; running: root.selected }
        end: GroupElement {
            id: fee
            width: feeLine.width + 64
            height: 124
            anchors.verticalCenter: parent.verticalCenter
            Flat { anchors.fill: parent; radius: height / 2; color: Theme.surfaceLow }
            Row {
                id: feeLine
                spacing: 20
                anchors.centerIn: parent
                ImageElement { id: feeIcon; width: 88; height: 88; fit: ImageElement.Inside; anchors.verticalCenter: parent.verticalCenter }
                Caption { id: feeNumber; size: 72; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
            }
        }
    }
}
