import QtQuick
import Engine
import Foundation
import Screens.Common
import Screens.Shop

// An open case with several things in it, as wide as the page.
PackElementPresenter {
    id: root
    view: face
    width: 1672
    height: 540
    ShopElementView {
        id: face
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

        Glow { visible: !claimed.active; radius: 60; strength: 0.34 }
        PlateElement { anchors.fill: parent; radius: 60; tone: Theme.pitchLight; toneDeep: Theme.pitchDeep; rim: 0.35; opacity: claimed.active ? 0.45 : 1 }
        SoftLight { visible: !claimed.active; width: 860; height: 640; anchors.centerIn: more; color: Qt.alpha(Theme.accent, 0.35) }
        ButtonElement {
            id: more
            width: 700
            height: 500
            anchors { left: parent.left; leftMargin: 40; verticalCenter: parent.verticalCenter }
            PressScale {}
            ImageElement { id: picture; anchors.fill: parent; fit: ImageElement.Inside; opacity: claimed.active ? 0.4 : 1 }
        }
        Caption {
            id: title; size: Theme.heading; weight: Font.Black; leastScale: 0.6
            color: claimed.active ? Theme.textSoft : Theme.text; width: Math.min(implicitWidth, 800)
            anchors { left: more.right; leftMargin: 50; top: parent.top; topMargin: 60 }
        }
        ClockPill { id: expiry; size: 40; anchors { left: title.left; top: title.bottom; topMargin: 18 } }
        FormerPrice { id: formerPrice; size: 60; weight: Font.Black; color: Theme.textOnBlue; anchors { left: title.left; verticalCenter: price.verticalCenter } }
        Item {
            id: price
            width: 560
            height: 156
            anchors { right: parent.right; rightMargin: 50; bottom: parent.bottom; bottomMargin: 50 }
            PurchaseButton { id: money; kind: PriceButton.Money; size: 64; anchors.fill: parent }
            PurchaseButton { id: coins; size: 72; anchors.fill: parent }
            PurchaseButton { id: advert; kind: PriceButton.Advert; size: 64; adverts: face.adverts; seen: face.seen; anchors.fill: parent }
            PurchaseButton { id: gift; kind: PriceButton.Free; size: 64; anchors.fill: parent }
            ClaimedMark { id: claimed; text: "خریده شد"; size: Theme.body; anchors.fill: parent }
        }
        Ribbon { id: badge; colour: face.badgeColor; size: 42 }
    }
}
