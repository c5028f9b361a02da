import QtQuick
import Engine
import Foundation
import Screens.Common
import Screens.Shop

// How a product looks on the shelf: in the light while it can be had, dim once it is his.
ShopElementView {
    id: root
    // Whether a tap on the picture tells more about it.
    property bool opens: false
    property string claimedText: "دریافت شد"
    // A green badge praises the best offer; its cell is warm, with a golden rim.
    readonly property bool isBest: badge.active && badgeColor === ShopElementView.Green
    readonly property bool isGone: claimed.active
    readonly property color light: packColor.a > 0
        ? Qt.lighter(packColor, 2.4)
        : ({ money: Theme.pitchLight, token: Theme.info, stamina: Theme.pitchLight, health: Theme.danger })[currency] ?? Theme.accent
    badgeRoot: badge
    badgeTitleText: badge.label
    titleText: title
    productImage: picture
    iconButton: opens ? more : null
    iap: money
    coin: coins
    ad: advert
    free: gift
    claimedRoot: claimed
    listPriceText: formerPrice
    expirePanelRoot: expiry
    timerText: expiry.label

    Glow { visible: !root.isGone; radius: Theme.radius; color: root.isBest ? Theme.gold : Theme.shade; strength: root.isBest ? 0.6 : 0.34; spread: 30; drop: root.isBest ? 0 : 12 }
    Flat { visible: root.isBest; anchors.fill: parent; radius: Theme.radius; color: Theme.gold; opacity: root.isGone ? 0.3 : 1 }
    PlateElement {
        anchors { fill: parent; margins: root.isBest ? 7 : 0 }
        radius: root.isBest ? Theme.radius - 7 : Theme.radius
        tone: root.isBest ? Theme.warm : Theme.row
        toneDeep: root.isBest ? Theme.warmDeep : Theme.rowDeep
        rim: root.isGone ? 0.1 : 0.3
        opacity: root.isGone ? 0.5 : 1
    }
    SoftLight { visible: !root.isGone; width: root.width * 0.95; height: more.height * 1.1; anchors.centerIn: more; color: Qt.alpha(root.light, 0.3) }
    ButtonElement {
        id: more
        enabled: root.opens
        anchors { left: parent.left; right: parent.right; top: parent.top; bottom: words.top; margins: 20; topMargin: expiry.active ? 46 : 18; bottomMargin: 0 }
        PressScale {}
        // Its drawing leaves some room at its edges.
        ImageElement { id: picture; anchors { fill: parent; topMargin: -10; bottomMargin: root.opens ? -12 : -22 } fit: ImageElement.Inside; opacity: root.isGone ? 0.4 : 1 }
    }
    Column {
        id: words
        anchors { left: parent.left; right: parent.right; bottom: price.top; bottomMargin: 10 }
        spacing: -12
        Caption {
            id: title; weight: Font.Black; leastScale: 0.6; color: root.isGone ? Theme.textFaint : Theme.text
            align: Text.AlignHCenter; width: parent.width - 40; anchors.horizontalCenter: parent.horizontalCenter
        }
        FormerPrice { id: formerPrice; size: 40; weight: Font.Bold; color: Theme.textFaint; anchors.horizontalCenter: parent.horizontalCenter }
    }
    Item {
        id: price
        readonly property int size: root.width < 460 ? 46 : Theme.body
        height: 132
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 22 }
        PurchaseButton { id: money; kind: PriceButton.Money; size: price.size; anchors.fill: parent }
        PurchaseButton { id: coins; size: price.size; anchors.fill: parent }
        PurchaseButton { id: advert; kind: PriceButton.Advert; size: price.size; adverts: root.adverts; seen: root.seen; anchors.fill: parent }
        PurchaseButton { id: gift; kind: PriceButton.Free; size: price.size; anchors.fill: parent }
        ClaimedMark { id: claimed; text: root.claimedText; size: root.width < 460 ? 38 : Theme.small; anchors.fill: parent }
    }
    ClockPill { id: expiry; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.top; bottomMargin: -32 } }
    Ribbon { id: badge; colour: root.badgeColor }
}
