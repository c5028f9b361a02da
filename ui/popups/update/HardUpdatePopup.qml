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
        title: "وقت به‌روزرسانی است"
        heroSize: 640
        heroSink: 0.28
        heroContent: UpdateHero {}
        anchors.centerIn: parent
        Column {
            width: parent.width
            spacing: Theme.space
            Caption { id: message; width: parent.width; align: Text.AlignHCenter; wrap: Text.WordWrap; color: Theme.textOnBlue; lineHeight: 1.25 }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: Theme.space
                Column {
                    width: 440
                    Caption { text: "نسخهٔ تو"; size: Theme.small; color: Theme.textOnBlue; anchors.horizontalCenter: parent.horizontalCenter }
                    Caption {
                        id: current; size: 104; weight: Font.Black; leastScale: 0.5
                        width: Math.min(implicitWidth, parent.width); align: Text.AlignHCenter; color: Theme.textSoft
                        anchors.horizontalCenter: parent.horizontalCenter
                    }
                }
                Icon { name: "play"; tint: Theme.accent; size: 84; rotation: 180; anchors.verticalCenter: parent.verticalCenter }
                Column {
                    width: 440
                    Caption { text: "نسخهٔ جدید"; size: Theme.small; color: Theme.textOnBlue; anchors.horizontalCenter: parent.horizontalCenter }
                    Caption {
                        id: latest; size: 104; weight: Font.Black; leastScale: 0.5; width: Math.min(implicitWidth, parent.width)
                        align: Text.AlignHCenter; color: Theme.sealLight; anchors.horizontalCenter: parent.horizontalCenter
                    }
                }
            }
            UpdateChanges { id: changes }
            Item {
                width: parent.width
                height: update.height
                MainButton { id: update; anchors.left: parent.left; width: parent.width * 0.65; height: 210; size: 76; caption: "به‌روزرسانی" }
                SecondaryButton { id: exit; anchors.right: parent.right; width: parent.width * 0.35 - 32; height: 210; size: Theme.heading; radius: 64; depth: 22; caption: "خروج" }
            }
        }
    }
}
