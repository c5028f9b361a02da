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
        title: "نسخهٔ تازه رسید"
        icon: "level"
        anchors.centerIn: parent
        Column {
            width: parent.width
            spacing: Theme.space
            Caption { id: message; width: parent.width; align: Text.AlignHCenter; wrap: Text.WordWrap; lineHeight: 1.25 }
            UpdateChanges { id: changes }
            Item {
                width: parent.width
                height: update.height
                PrimaryButton { id: update; anchors.left: parent.left; width: parent.width * 0.62; caption: "به‌روزرسانی" }
                SecondaryButton { id: later; anchors.right: parent.right; width: parent.width * 0.38 - Theme.space; caption: "بعداً" }
            }
        }
    }
}
