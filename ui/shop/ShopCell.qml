import QtQuick
import Engine
import Screens.Common
import Screens.Shop

// A currency or another good on the shelf.
ShopElementPresenter {
    id: root
    view: face
    width: 464
    height: 640
    // A green badge praises the best offer; its cell is warm, with a golden rim.
    readonly property bool isBest: badge.active && face.badgeColor === ShopElementView.Green
    ShopElementView {
        id: face
        anchors.fill: parent
        badgeRoot: badge
        badgeTitleText: badge.label
        titleText: title
        productImage: picture
        iap: money
        coin: coins
        ad: advert
        free: gift
        claimedRoot: claimed
        listPriceText: formerPrice
        expirePanelRoot: expiry
        timerText: expiry.label

        Glow { radius: Theme.radius; color: root.isBest ? Theme.gold : Theme.shade; strength: root.isBest ? 0.6 : 0.34; spread: 30; drop: root.isBest ? 0 : 12 }
        Rectangle { visible: root.isBest; anchors.fill: parent; radius: Theme.radius; color: Theme.gold }
        PlateElement {
            anchors { fill: parent; margins: root.isBest ? 7 : 0 }
            radius: root.isBest ? Theme.radius - 7 : Theme.radius
            tone: root.isBest ? Theme.warm : Theme.row
            toneDeep: root.isBest ? Theme.warmDeep : Theme.rowDeep
            rim: 0.3
        }
        SoftLight { visible: !claimed.active; width: 440; height: 400; anchors.centerIn: picture; color: Qt.alpha(Theme.accent, 0.2) }
        ImageElement {
            id: picture
            fit: ImageElement.Inside
            height: 350
            opacity: claimed.active ? 0.4 : 1
            anchors { left: parent.left; right: parent.right; top: parent.top; margins: 24; topMargin: expiry.active ? 44 : 20 }
        }
        Column {
            anchors { left: parent.left; right: parent.right; bottom: price.top; bottomMargin: 12 }
            spacing: -10
            Caption { id: title; weight: Font.Black; leastScale: 0.6; align: Text.AlignHCenter; width: parent.width - 40; anchors.horizontalCenter: parent.horizontalCenter }
            Caption { id: formerPrice; markup: true; size: 40; weight: Font.Bold; color: Theme.textFaint; anchors.horizontalCenter: parent.horizontalCenter }
        }
        Item {
            id: price
            height: 132
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 22 }
            PurchaseButton { id: money; kind: PriceButton.Money; anchors.fill: parent }
            PurchaseButton { id: coins; anchors.fill: parent }
            PurchaseButton { id: advert; kind: PriceButton.Advert; anchors.fill: parent }
            PurchaseButton { id: gift; kind: PriceButton.Free; anchors.fill: parent }
            ClaimedMark { id: claimed; anchors.fill: parent }
        }
        ClockPill { id: expiry; size: 34; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.top; bottomMargin: -32 } }
        Ribbon {
            id: badge
            colour: face.badgeColor === ShopElementView.Red ? Ribbon.Red : face.badgeColor === ShopElementView.Yellow ? Ribbon.Yellow : face.badgeColor === ShopElementView.Green ? Ribbon.Green : Ribbon.None
        }
    }
}
