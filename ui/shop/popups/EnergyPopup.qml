import QtQuick
import Engine
import Foundation
import Screens.Shop

EnergyPopupView {
    blurBackdrop: backdrop
    rect: frame
    closeButton: frame.closeButton

    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        title: "انرژی بیشتر"
        icon: "energy"
        closable: true
        anchors.centerIn: parent
        Column {
            width: parent.width
            spacing: Theme.space
            Caption { text: "هر بازی انرژی می‌خواهد. آن را همین حالا پر کن."; width: parent.width; align: Text.AlignHCenter; wrap: Text.WordWrap; color: Theme.textSoft }
            EnergyOffer { width: parent.width; picture: "energy" }
            EnergyOffer { width: parent.width; picture: "fire" }
        }
    }
}
