pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Foundation
import Screens.Common
import Screens.Shop

// The offer of the days, in its pack's colours: the wrapper stands out of the calm, beside the players it is proud of.
PackElementPresenter {
    id: root
    view: face
    width: 1672
    height: 850
    ShopElementView {
        id: face
        readonly property color light: packColor.a > 0 ? Qt.lighter(packColor, 2.6) : Theme.row
        anchors.fill: parent
        badgeRoot: badge
        badgeTitleText: badge.label
        titleText: title
        productImage: picture
        iconButton: more
        iap: money
        coin: coins
        ad: advert
        free: gift
        claimedRoot: claimed
        listPriceText: formerPrice
        expirePanelRoot: expiry
        timerText: expiry.label
        featuredPlayersView: players

        Glow { visible: !claimed.active; radius: 60; color: face.light; strength: 0.7; spread: 44; drop: 0 }
        PlateElement { anchors.fill: parent; radius: 60; tone: face.light; toneDeep: face.packColor.a > 0 ? face.packColor : Theme.rowDeep; rim: 0.5; opacity: claimed.active ? 0.5 : 1 }
        HeroLight { visible: !claimed.active; width: 820; color: Theme.light; strength: 0.4; anchors.centerIn: more }
        ButtonElement {
            id: more
            width: 610
            height: 810
            anchors { left: parent.left; leftMargin: 24; verticalCenter: parent.verticalCenter }
            PressScale {}
            ImageElement { id: picture; anchors.fill: parent; fit: ImageElement.Inside; rotation: 5; opacity: claimed.active ? 0.4 : 1 }
        }
        Item {
            id: words
            anchors { left: more.right; leftMargin: 30; right: parent.right; rightMargin: 50; top: parent.top; topMargin: 44; bottom: parent.bottom; bottomMargin: 44 }
            Caption {
                id: title
                size: players.active ? Theme.heading : Theme.title
                color: claimed.active ? Theme.textSoft : Theme.text
                weight: Font.Black
                leastScale: 0.6
                width: Math.min(implicitWidth, parent.width - (players.active ? 440 : 0))
                anchors.left: parent.left
                y: players.active ? 10 : 190
            }
            ClockPill { id: expiry; size: 40; anchors { right: parent.right; top: parent.top; topMargin: 24 } }
            FeaturedPlayersView {
                id: players
                playersContainer: strip
                playerElement: Component { PlayerCard { width: 256 } }
                width: strip.width
                height: strip.height
                opacity: claimed.active ? 0.4 : 1
                anchors { horizontalCenter: parent.horizontalCenter; bottom: price.top; bottomMargin: 44 }
                Row { id: strip; spacing: -22 }
            }
            Item {
                id: price
                width: 560
                height: 156
                anchors { right: parent.right; bottom: parent.bottom }
                PurchaseButton { id: money; kind: PriceButton.Money; size: 64; anchors.fill: parent }
                PurchaseButton { id: coins; size: 72; anchors.fill: parent }
                PurchaseButton { id: advert; kind: PriceButton.Advert; size: 64; adverts: face.adverts; seen: face.seen; anchors.fill: parent }
                PurchaseButton { id: gift; kind: PriceButton.Free; size: 64; anchors.fill: parent }
                ClaimedMark { id: claimed; text: "خریده شد"; size: Theme.body; anchors.fill: parent }
            }
            FormerPrice {
                id: formerPrice; size: Theme.heading; weight: Font.Black; color: Theme.textOnBlue
                anchors { right: price.left; rightMargin: 36; verticalCenter: price.verticalCenter }
            }
        }
        Ribbon { id: badge; colour: face.badgeColor; size: 42 }
    }
}
