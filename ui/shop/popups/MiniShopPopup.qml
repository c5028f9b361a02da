pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Foundation
import Screens.Common
import Screens.Shop

MiniShopPopupView {
    id: root
    rect: frame
    blurBackdrop: backdrop
    shortfallText: less.amount.label
    coinBalanceText: own.amount.label
    section: shelf
    cellTemplate: Component { ShopCell {} }
    retry: again
    backButton: frame.closeButton
    cellSize: Qt.size(464, 640)
    spacing: Qt.size((frame.width - 2 * 72 - 3 * 464) / 2, 50)

    component Sum: Column {
        property alias caption: label.text
        property alias amount: number
        width: parent.width / 2
        anchors.verticalCenter: parent.verticalCenter
        Caption { id: label; size: Theme.small; color: Theme.textOnBlue; anchors.horizontalCenter: parent.horizontalCenter }
        CurrencyAmount { id: number; size: 84; weight: Font.Black; anchors.horizontalCenter: parent.horizontalCenter }
    }
    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        title: "سکه کم داری"
        hero: ":/goods/coin-6.svg"
        heroSize: 760
        width: 1640
        closable: true
        anchors.centerIn: parent
        Column {
            width: parent.width
            spacing: 50
            Well {
                width: parent.width
                height: 220
                radius: Theme.radius
                color: Theme.hollow
                Row {
                    anchors.fill: parent
                    Sum { id: less; caption: "کم داری" }
                    Sum { id: own; caption: "سکه‌های تو" }
                }
                Flat { width: 4; height: 120; radius: 2; color: Theme.light; opacity: 0.16; anchors.centerIn: parent }
            }
            ShopSection {
                id: shelf
                width: parent.width
                height: Math.max(implicitHeight, 1340)
                RetryNote { id: again; anchors.centerIn: parent }
            }
        }
    }
}
