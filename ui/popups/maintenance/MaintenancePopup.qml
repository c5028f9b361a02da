import QtQuick
import Engine
import Foundation
import Screens.Popups

MaintenancePopupView {
    blurBackdrop: backdrop
    rect: frame
    messageText: message
    countdownText: clock
    countdownContainer: countdown

    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        title: "در حال تعمیر زمین"
        anchors.centerIn: parent
        Column {
            width: parent.width
            spacing: Theme.space
            Item {
                width: parent.width
                height: 310
                Medallion { name: "maintenance"; anchors.centerIn: parent }
            }
            Caption { id: message; width: parent.width; align: Text.AlignHCenter; wrap: Text.WordWrap; color: Theme.textSoft; lineHeight: 1.25 }
            Well {
                id: countdown
                width: parent.width
                height: 250
                Column {
                    anchors.centerIn: parent
                    Caption { text: "زمان باقی‌مانده"; size: Theme.small; color: Theme.textFaint; anchors.horizontalCenter: parent.horizontalCenter }
                    Caption { id: clock; size: Theme.title; weight: Font.Black; anchors.horizontalCenter: parent.horizontalCenter }
                }
            }
        }
    }
}
