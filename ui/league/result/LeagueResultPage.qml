pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common
import Screens.League

LeagueResultPageView {
    id: root
    leagueIcon: icon
    leagueNameTxt: name
    rankIcon: cup
    rankTxt: ordinal
    rewardContainer: prizes
    currencyTemplate: Component {
        RewardCurrencyElement {
            icon: money.picture
            amountText: money.number
            coinSprite: ":/prizes/coin.svg"
            moneySprite: ":/prizes/money.svg"
            tokenSprite: ":/prizes/token.svg"
            width: money.width
            height: money.height
            PrizeTile { id: money; size: 380 }
        }
    }
    packTemplate: Component {
        CurrencyPrizeElement {
            image: pack.picture
            amountText: pack.number
            width: pack.width
            height: pack.height
            PrizeTile { id: pack; size: 380 }
        }
    }
    claimButton: claim
    leagueFallbackSprite: ":/icons/trophy.svg"
    packFallbackSprite: ":/prizes/pack.svg"
    championSprite: ":/prizes/cup-gold.svg"
    secondSprite: ":/prizes/cup-silver.svg"
    thirdSprite: ":/prizes/cup-bronze.svg"

    // The first three celebrate; for everybody else the next season is waiting.
    readonly property bool celebrates: cup.active
    readonly property string metal: cup.source.includes("gold") ? "gold" : cup.source.includes("silver") ? "silver" : "bronze"

    Floodlights { lightY: moment.y + 1160 * moment.scale; light: root.celebrates ? Theme.ray : Theme.info; strength: root.celebrates ? 1.3 : 0.8 }
    SparkField {
        id: confetti
        visible: root.celebrates
        anchors.fill: parent
        kind: SparkField.Rain
        count: 110
        size: 44
        speed: 620
        life: 7
        streaming: root.celebrates
        colors: [Theme.gold, Theme.pitchLight, Theme.info, Theme.magenta, Theme.light]
    }
    Row {
        id: header
        spacing: Theme.gap
        y: 230
        anchors.horizontalCenter: parent.horizontalCenter
        ImageElement { id: icon; width: 130; height: 130; fit: ImageElement.Inside; anchors.verticalCenter: parent.verticalCenter }
        Column {
            anchors.verticalCenter: parent.verticalCenter
            Caption { id: name; width: Math.min(implicitWidth, 1300); size: Theme.heading; weight: Font.Black; leastScale: 0.6 }
            Caption { text: "فصل تمام شد"; size: Theme.body; color: Theme.textOnBlue; weight: Font.Bold }
        }
    }
    Item {
        id: moment
        width: 1800
        height: 2300
        y: 440
        transformOrigin: Item.Top
        scale: Math.min(1.05, (panel.y - 90 - y) / height)
        anchors.horizontalCenter: parent.horizontalCenter
        Plinth {
            id: plinth
            light: root.celebrates ? "gold" : "green"
            y: 1560
            anchors.horizontalCenter: parent.horizontalCenter
            stageWidth: 1010
            stageHeight: 1262
            ImageElement { id: cup; fit: ImageElement.Inside; width: parent.width; height: parent.height }
            ImageElement {
                visible: !root.celebrates; source: ":/heroes/ball.svg"; width: 760; height: 760
                anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: -30 }
            }
        }
        Lettering {
            id: word
            visible: root.celebrates
            metal: root.metal
            text: root.metal === "gold" ? "قهرمان شدی!" : root.metal === "silver" ? "نایب‌قهرمان!" : "روی سکو!"
            size: 300
            width: 1460
            height: Math.min(460, width * implicitHeight / Math.max(implicitWidth, 1))
            rotation: -3
            y: 10
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Column {
            visible: ordinal.active
            y: 20
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: -130
            Caption { text: "رتبه"; size: 104; weight: Font.Bold; color: Theme.textOnBlue; anchors.horizontalCenter: parent.horizontalCenter }
            Caption { id: ordinal; size: 440; weight: Font.Black; leastScale: 0.4; width: Math.min(implicitWidth, 1700); anchors.horizontalCenter: parent.horizontalCenter }
        }
    }
    GoldPanel {
        id: panel
        height: 690
        tag: "جایزهٔ تو"
        anchors { left: parent.left; right: parent.right; bottom: claim.top; margins: Theme.margin; bottomMargin: 60 }
        Grid {
            id: prizes
            columns: Math.max(visibleChildren.length, 1)
            spacing: 20
            scale: Math.min(1, (panel.width - 80) / Math.max(width, 1))
            anchors { centerIn: parent; verticalCenterOffset: 20 }
        }
    }
    MainButton {
        id: claim
        height: 270
        size: 112
        radius: 72
        caption: "دریافت جایزه"
        icon: "present"
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.margin; bottomMargin: 110 }
    }
    // The cup drops on its plinth, then the word is stamped.
    onVisibleChanged: if (visible) arrival.restart()
    SequentialAnimation {
        id: arrival
        PropertyAction { target: word; property: "opacity"; value: 0 }
        NumberAnimation { target: cup; property: "y"; from: -260; to: 0; duration: 300; easing.type: Easing.OutBack }
        ParallelAnimation {
            NumberAnimation { target: word; property: "opacity"; to: 1; duration: 80 }
            NumberAnimation { target: word; property: "scale"; from: 1.7; to: 1; duration: 200; easing.type: Easing.OutBack }
        }
    }
}
