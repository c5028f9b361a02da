pragma ComponentBehavior: Bound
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
        hero: ":/prizes/cup-gold.svg"
        heroSize: 800
        heroShape: 0.8
        closable: true
        anchors.centerIn: parent
        ScrollContentHeightFitter {
            id: scroll
            width: parent.width
            maxHeight: root.height - 1100
            Column { id: rows; width: scroll.width; spacing: 26 }
        }
    }
}
