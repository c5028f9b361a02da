pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Foundation
import Screens.Popups

EmblemSelectionPopupView {
    blurBackdrop: backdrop
    rect: frame
    cellContainer: grid
    cellTemplate: Component {
        EmblemCell {
            defaultSprite: ":/icons/kit.svg"
            onSpriteChanged: if (chosen) frame.hero = sprite
            onChosenChanged: if (chosen) frame.hero = sprite
        }
    }
    closeButton: frame.closeButton

    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        title: "پیراهن تیم"
        hero: ":/heroes/shirt.svg"
        heroSize: 800
        heroSink: 0.2
        closable: true
        anchors.centerIn: parent
        Grid { id: grid; columns: 3; spacing: (parent.width - 3 * 450) / 2 }
    }
}
