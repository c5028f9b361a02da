import QtQuick
import Engine
import Foundation
import Screens.Popups

NoConnectionPopupView {
    blurBackdrop: backdrop
    rect: frame
    titleText: frame.titleCaption
    bodyText: body
    retryButton: retry
    exitButton: exit

    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        anchors.centerIn: parent
        Column {
            width: parent.width
            spacing: Theme.space
            Item {
                width: parent.width
                height: 310
                Medallion { name: "plug"; light: Theme.danger; anchors.centerIn: parent }
            }
            Caption { id: body; width: parent.width; align: Text.AlignHCenter; wrap: Text.WordWrap; color: Theme.textSoft; lineHeight: 1.25 }
            Item { width: 1; height: 1 }
            Item {
                width: parent.width
                height: retry.height
                PrimaryButton { id: retry; anchors.left: parent.left; width: parent.width * 0.62; icon: "repeat"; caption: "تلاش دوباره" }
                SecondaryButton { id: exit; anchors.right: parent.right; width: parent.width * 0.38 - Theme.space; caption: "خروج" }
            }
        }
    }
}
