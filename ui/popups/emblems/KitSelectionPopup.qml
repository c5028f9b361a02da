import QtQuick
import Engine
import Foundation
import Screens.Popups

EmblemSelectionPopupView {
    blurBackdrop: backdrop
    rect: frame
    cellContainer: grid
    cellTemplate: Component { EmblemCell {} }
    closeButton: frame.closeButton

    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        title: "پیراهن تیم"
        icon: "kit"
        closable: true
        anchors.centerIn: parent
        Grid { id: grid; columns: 3; spacing: (parent.width - 3 * 424) / 2 }
    }
}
