import QtQuick
import Engine
import Foundation
import Screens.Popups

HardUpdatePopupView {
    blurBackdrop: backdrop
    rect: frame
    messageText: message
    changeListPanel: changes
    changeListText: changes.caption
    currentVersionText: current
    latestVersionText: latest
    updateButton: update
    exitButton: exit

    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        title: "به‌روزرسانی لازم است"
        icon: "level"
        anchors.centerIn: parent
        Column {
            width: parent.width
            spacing: Theme.space
            Caption { id: message; width: parent.width; align: Text.AlignHCenter; wrap: Text.WordWrap; lineHeight: 1.25 }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: Theme.space
                Column {
                    width: 440
                    Caption { text: "نسخهٔ فعلی"; size: Theme.small; color: Theme.textFaint; anchors.horizontalCenter: parent.horizontalCenter }
                    Caption { id: current; size: Theme.heading; weight: Font.Bold; color: Theme.textSoft; anchors.horizontalCenter: parent.horizontalCenter }
                }
                Icon { name: "play"; tint: Theme.accent; size: 72; rotation: 180; anchors.verticalCenter: parent.verticalCenter }
                Column {
                    width: 440
                    Caption { text: "نسخهٔ تازه"; size: Theme.small; color: Theme.textFaint; anchors.horizontalCenter: parent.horizontalCenter }
                    Caption { id: latest; size: Theme.heading; weight: Font.Black; color: Theme.pitchLight; anchors.horizontalCenter: parent.horizontalCenter }
                }
            }
            UpdateChanges { id: changes }
            Item {
                width: parent.width
                height: update.height
                PrimaryButton { id: update; anchors.left: parent.left; width: parent.width * 0.62; caption: "به‌روزرسانی" }
                SecondaryButton { id: exit; anchors.right: parent.right; width: parent.width * 0.38 - Theme.space; caption: "خروج" }
            }
        }
    }
}
