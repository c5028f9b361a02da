import QtQuick
import Engine
import Foundation
import Screens.Common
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
        // The cable leaves the screen on both sides.
        hero: ":/heroes/unplugged.svg"
        heroSize: 701
        heroShape: 1680 / 620
        heroSink: 0.03
        heroLight: Theme.textOnBlue
        anchors.centerIn: parent
        heroContent: CableSparks { anchors.fill: parent }
        Column {
            width: parent.width
            spacing: Theme.margin
            Caption { id: body; width: parent.width; align: Text.AlignHCenter; wrap: Text.WordWrap; color: Theme.textOnBlue; lineHeight: 1.25 }
            Item {
                width: parent.width
                height: retry.height
                MainButton { id: retry; anchors.left: parent.left; width: parent.width * 0.65; height: 210; size: 76; icon: "repeat"; caption: "تلاش دوباره" }
                SecondaryButton { id: exit; anchors.right: parent.right; width: parent.width * 0.35 - 32; height: 210; size: Theme.heading; radius: 64; depth: 22; caption: "خروج" }
            }
        }
    }
}
