import QtQuick
import Engine
import Screens.Shop

// A currency or another good on the shelf.
ShopElementPresenter {
    id: root
    view: face
    width: 441
    height: 620
    ShopElementView {
        id: face
        anchors.fill: parent
        badgeRoot: badge
        badgeTitleText: badgeTitle
        titleText: title
        productImage: picture
        iap: money
        coin: coins
        ad: advert
        free: gift
        claimedRoot: claimed
        listPriceText: formerPrice
        expirePanelRoot: expiry
        timerText: countdown

        Panel { anchors.fill: parent; radius: Theme.radiusSmall + 8; tone: Theme.surfaceHigh; toneDeep: Theme.surfaceLow }
        ImageElement {
            id: picture
            fit: ImageElement.Inside
            height: 300
            anchors { left: parent.left; right: parent.right; top: parent.top; margins: 36; topMargin: 28 }
        }
        Column {
            anchors { left: parent.left; right: parent.right; bottom: price.top; bottomMargin: 18 }
            spacing: -6
            Caption { id: title; size: Theme.small; weight: Font.Bold; leastScale: 0.6; align: Text.AlignHCenter; width: parent.width - 40; anchors.horizontalCenter: parent.horizontalCenter }
            Caption { id: formerPrice; markup: true; size: Theme.tiny; color: Theme.textFaint; anchors.horizontalCenter: parent.horizontalCenter }
        }
        Item {
            id: price
            height: 124
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 24 }
            PurchaseButton { id: money; anchors.fill: parent; unit: "تومان"; tone: Theme.pitchLight; toneDeep: Theme.pitch }
            PurchaseButton { id: coins; anchors.fill: parent; icon: "coin" }
            PurchaseButton { id: advert; anchors.fill: parent; icon: "video"; iconTint: Theme.light; tone: Theme.info; toneDeep: Qt.darker(Theme.info, 1.9) }
            PurchaseButton { id: gift; anchors.fill: parent; tone: Theme.pitchLight; toneDeep: Theme.pitch; glows: true }
            GroupElement { id: claimed; anchors.fill: parent; Icon { name: "check"; size: 84; tint: Theme.pitchLight; anchors.centerIn: parent } }
        }
        GroupElement {
            id: expiry
            width: countdown.implicitWidth + 40
            height: 54
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.top; bottomMargin: -27 }
            Rectangle { anchors.fill: parent; radius: height / 2; color: Theme.surfaceLow }
            Caption { id: countdown; size: 32; weight: Font.Bold; color: Theme.accent; anchors.centerIn: parent }
        }
        GroupElement {
            id: badge
            readonly property color colour: face.badgeColor === ShopElementView.Red ? Theme.danger
                                          : face.badgeColor === ShopElementView.Yellow ? Theme.accentDeep : Theme.pitch
            width: badgeTitle.implicitWidth + 44
            height: 62
            anchors { left: parent.left; top: parent.top; margins: -14 }
            PlateElement { visible: face.badgeColor !== ShopElementView.None; anchors.fill: parent; radius: 20; tone: Qt.lighter(badge.colour, 1.25); toneDeep: badge.colour; rim: 0.4 }
            Caption { id: badgeTitle; size: 34; weight: Font.Black; anchors.centerIn: parent }
        }
    }
}
