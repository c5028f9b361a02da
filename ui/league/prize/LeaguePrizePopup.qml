import QtQuick
import Engine
import Foundation
import Screens.League

LeaguePrizePopupView {
    id: root
    blurBackdrop: backdrop
    rect: frame
    titleText: frame.titleCaption
    titleFormat: "جوایز %1"
    prizeScroll: scroll
    prizeContainer: rows
    prizeTemplate: Component { PrizeRankRow {} }
    backButton: frame.closeButton

    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        icon: "trophy"
        closable: true
        anchors.centerIn: parent
        ScrollContentHeightFitter {
            id: scroll
            width: parent.width
            maxHeight: root.height - 800
            Column { id: rows; width: scroll.width; spacing: Theme.gap }
        }
    }
}
