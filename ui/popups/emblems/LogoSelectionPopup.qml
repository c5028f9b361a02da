pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Foundation
import Screens.Common
import Screens.Popups

EmblemSelectionPopupView {
    blurBackdrop: backdrop
    rect: frame
    cellContainer: grid
    cellTemplate: Component {
        EmblemCell {
            id: cell
            defaultSprite: ":/club/logos/none.svg"
            Binding { target: frame; property: "hero"; value: cell.sprite; when: cell.chosen && cell.sprite !== ""; restoreMode: Binding.RestoreNone }
        }
    }
    closeButton: frame.closeButton
    retry: again

    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        title: "لوگوی باشگاه"
        hero: ":/heroes/crest.svg"
        heroSize: 800
        heroSink: 0.2
        closable: true
        anchors.centerIn: parent
        Grid { id: grid; columns: 3; spacing: (parent.width - 3 * 450) / 2 }
        RetryNote { id: again; anchors.horizontalCenter: parent.horizontalCenter }
    }
}
