import QtQuick
import Engine
import Foundation
import Screens.Shop

InsufficientBalancePopupView {
    rect: frame
    blurBackdrop: backdrop
    shortfallText: missing
    currencyIcon: picture
    payButton: pay
    coinCostText: pay.priceLabel
    cancelButton: cancel
    coinBalanceText: balance.label

    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        title: "موجودی کافی نیست"
        // A crate of what is missing.
        readonly property string currency: picture.source.replace(/^.*\//, "").replace(".svg", "")
        hero: currency ? ":/goods/" + currency + "-4.svg" : ""
        heroSize: 720
        anchors.centerIn: parent
        Column {
            width: parent.width
            spacing: Theme.space
            Well {
                width: parent.width
                height: 330
                radius: Theme.radius
                color: Theme.hollow
                Column {
                    anchors { centerIn: parent; verticalCenterOffset: 36 }
                    spacing: -36
                    Caption { text: "این‌قدر کم داری"; color: Theme.textOnBlue; anchors.horizontalCenter: parent.horizontalCenter }
                    Row {
                        spacing: Theme.space
                        anchors.horizontalCenter: parent.horizontalCenter
                        Icon { id: picture; size: 156; anchors.verticalCenter: parent.verticalCenter }
                        Caption { id: missing; size: 176; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
                    }
                }
            }
            Caption { text: "با سکه بخریم؟"; size: Theme.heading; weight: Font.Bold; anchors.horizontalCenter: parent.horizontalCenter }
            MainButton { id: pay; width: parent.width; caption: "خرید با"; currency: "coin"; size: 84 }
            Item {
                width: parent.width
                height: cancel.height
                Row {
                    anchors { left: parent.left; leftMargin: 20; verticalCenter: parent.verticalCenter }
                    spacing: Theme.gap
                    Caption { text: "سکه‌های تو"; color: Theme.textOnBlue; anchors.verticalCenter: parent.verticalCenter }
                    CurrencyAmount { id: balance; size: 64; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
                }
                SecondaryButton { id: cancel; anchors.right: parent.right; width: 520; height: 164; caption: "انصراف" }
            }
        }
    }
}
