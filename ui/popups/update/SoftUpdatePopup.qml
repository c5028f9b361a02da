import QtQuick
import Engine
import Foundation
import Screens.Popups

SoftUpdatePopupView {
    blurBackdrop: backdrop
    rect: frame
    messageText: message
    changeListPanel: changes
    changeListText: changes.caption
    updateButton: update
    laterButton: later

    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        title: "نسخهٔ جدید رسید"
        heroSize: 640
        heroSink: 0.28
        heroContent: UpdateHero {}
        anchors.centerIn: parent
        Column {
            width: parent.width
            spacing: Theme.space
            Caption { id: message; width: parent.width; align: Text.AlignHCenter; wrap: Text.WordWrap; color: Theme.textOnBlue; lineHeight: 1.25 }
            UpdateChanges { id: changes }
            Item {
                width: parent.width
                height: update.height
                MainButton { id: update; anchors.left: parent.left; width: parent.width * 0.65; height: 210; size: 76; caption: "به‌روزرسانی" }
                SecondaryButton { id: later; anchors.right: parent.right; width: parent.width * 0.35 - 32; height: 210; size: Theme.heading; radius: 64; depth: 22; caption: "بعداً" }
            }
        }
    }
}
