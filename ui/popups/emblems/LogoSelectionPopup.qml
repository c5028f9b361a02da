import QtQuick
import Engine
import Foundation
import Screens.Popups

EmblemSelectionPopupView {
    blurBackdrop: backdrop
    rect: frame
    cellContainer: grid
    cellTemplate: Component { EmblemCell { defaultSprite: ":/icons/shield.svg" } }
    closeButton: frame.closeButton

    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        title: "نشان باشگاه"
        icon: "shield"
        closable: true
        anchors.centerIn: parent
        Grid { id: grid; columns: 3; spacing: (parent.width - 3 * 424) / 2 }
    }
}
