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
            id: currency
            icon: money.picture
            amountText: money.number
            coinSprite: ":/prizes/coin.svg"
            moneySprite: ":/prizes/money.svg"
            tokenSprite: ":/prizes/token.svg"
            width: money.width
            height: money.height
            Prize { id: money }
        }
    }
    packTemplate: Component {
        CurrencyPrizeElement {
            image: pack.picture
            amountText: pack.number
            width: pack.width
            height: pack.height
            Prize { id: pack }
        }
    }
    claimButton: claim
    leagueFallbackSprite: ":/icons/trophy.svg"
    packFallbackSprite: ":/icons/pack.svg"
    championSprite: ":/prizes/cup-gold.svg"
    secondSprite: ":/prizes/cup-silver.svg"
    thirdSprite: ":/prizes/cup-bronze.svg"

    component Prize: Well {
        property alias picture: picture
        property alias number: number
        width: 340
        height: 380
        radius: Theme.radius
        ImageElement { id: picture; width: 210; height: 210; y: 40; fit: ImageElement.Inside; anchors.horizontalCenter: parent.horizontalCenter }
        Caption {
            id: number
            size: Theme.heading
            weight: Font.Black
            leastScale: 0.5
            align: Text.AlignHCenter
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 20; bottomMargin: 26 }
        }
    }

    PageBackground {}
    Column {
        spacing: Theme.space
        anchors { left: parent.left; right: parent.right; bottom: claim.top; top: parent.top; margins: Theme.margin; topMargin: (root.height - 2700) / 2 + 120 }
        Row {
            spacing: Theme.gap
            anchors.horizontalCenter: parent.horizontalCenter
            ImageElement { id: icon; width: 150; height: 150; fit: ImageElement.Inside; anchors.verticalCenter: parent.verticalCenter }
            Caption { id: name; width: Math.min(implicitWidth, 1300); size: Theme.title; weight: Font.Black; leastScale: 0.6; anchors.verticalCenter: parent.verticalCenter }
        }
        Caption { text: "فصل به پایان رسید"; color: Theme.textSoft; anchors.horizontalCenter: parent.horizontalCenter }
        Item {
            width: parent.width
            height: 900
            Glow { anchors { fill: undefined; centerIn: parent } visible: cup.active; width: 560; height: 560; radius: 280; color: Theme.gold; strength: 0.3; spread: 280; drop: 0; hollow: false }
            ImageElement { id: cup; width: 820; height: 820; fit: ImageElement.Inside; anchors.centerIn: parent }
            Caption { id: ordinal; size: 260; weight: Font.Black; leastScale: 0.4; width: Math.min(implicitWidth, parent.width); anchors.centerIn: parent }
        }
        Caption { text: "جایزهٔ تو"; size: Theme.heading; weight: Font.Bold; anchors.horizontalCenter: parent.horizontalCenter }
        Grid {
            id: prizes
            columns: Math.min(visibleChildren.length, 4) || 1 // An empty column would push the others aside.
            spacing: Theme.space
            anchors.horizontalCenter: parent.horizontalCenter
        }
    }
    PrimaryButton {
        id: claim
        caption: "دریافت جایزه"
        icon: "present"
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.margin; bottomMargin: 130 }
    }
}
