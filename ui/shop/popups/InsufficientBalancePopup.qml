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
    coinCostText: cost.label
    cancelButton: cancel
    coinBalanceText: balance.label

    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        title: "موجودی کافی نیست"
        anchors.centerIn: parent
        Column {
            width: parent.width
            spacing: Theme.space
            Caption { text: "برای ادامه این مقدار کم داری:"; color: Theme.textSoft; anchors.horizontalCenter: parent.horizontalCenter }
            Well {
                width: 760
                height: 230
                radius: Theme.radius
                anchors.horizontalCenter: parent.horizontalCenter
                Row {
                    anchors.centerIn: parent
                    spacing: Theme.space
                    Icon { id: picture; size: 150; anchors.verticalCenter: parent.verticalCenter }
                    Caption { id: missing; size: Theme.hero; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
                }
            }
            Caption { text: "می‌خواهی آن را با سکه بخری؟"; color: Theme.textSoft; anchors.horizontalCenter: parent.horizontalCenter }
            ConfirmButton {
                id: pay
                width: parent.width
                Row {
                    anchors.centerIn: parent
                    spacing: Theme.gap
                    Caption { text: "خرید با"; weight: Font.Bold; anchors.verticalCenter: parent.verticalCenter }
                    Rectangle {
                        width: cost.width + 2 * Theme.gap
                        height: 96
                        radius: height / 2
                        color: Theme.surfaceLow
                        CurrencyAmount { id: cost; anchors.centerIn: parent }
                    }
                }
            }
            Item {
                width: parent.width
                height: cancel.height
                Row {
                    anchors { left: parent.left; verticalCenter: parent.verticalCenter }
                    spacing: Theme.gap
                    Caption { text: "سکه‌های تو"; size: Theme.small; color: Theme.textSoft; anchors.verticalCenter: parent.verticalCenter }
                    CurrencyAmount { id: balance; size: Theme.small; anchors.verticalCenter: parent.verticalCenter }
                }
                SecondaryButton { id: cancel; anchors.right: parent.right; width: parent.width * 0.4; caption: "انصراف" }
            }
        }
    }
}
