import QtQuick
import Engine
import Foundation
import Screens.Shop

MiniShopPopupView {
    id: root
    rect: frame
    blurBackdrop: backdrop
    shortfallText: missing.label
    coinBalanceText: balance.label
    section: shelf
    cellTemplate: Component { ShopCell {} }
    backButton: frame.closeButton
    cellSize: Qt.size(441, 620)
    spacing: Qt.size((frame.width - 2 * Theme.margin - 3 * 441) / 2, 48)

    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        title: "سکه کم داری"
        icon: "coin"
        closable: true
        anchors.centerIn: parent
        Column {
            width: parent.width
            spacing: Theme.margin
            Item {
                width: parent.width
                height: 150
                Well { anchors { left: parent.left; top: parent.top; bottom: parent.bottom } width: (parent.width - Theme.space) / 2
                    Caption { text: "کم داری"; size: Theme.small; color: Theme.textSoft; anchors { left: parent.left; leftMargin: Theme.space; verticalCenter: parent.verticalCenter } }
                    CurrencyAmount { id: missing; anchors { right: parent.right; rightMargin: Theme.space; verticalCenter: parent.verticalCenter } }
                }
                Well { anchors { right: parent.right; top: parent.top; bottom: parent.bottom } width: (parent.width - Theme.space) / 2
                    Caption { text: "سکه‌های تو"; size: Theme.small; color: Theme.textSoft; anchors { left: parent.left; leftMargin: Theme.space; verticalCenter: parent.verticalCenter } }
                    CurrencyAmount { id: balance; anchors { right: parent.right; rightMargin: Theme.space; verticalCenter: parent.verticalCenter } }
                }
            }
            ShopSection { id: shelf; width: parent.width; height: Math.max(implicitHeight, 1390) }
        }
    }
}
