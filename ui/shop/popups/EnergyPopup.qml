import QtQuick
import Engine
import Foundation
import Screens.Common
import Screens.Shop

EnergyPopupView {
    blurBackdrop: backdrop
    rect: frame
    closeButton: frame.closeButton
    retry: again

    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        title: "انرژی بیشتر"
        hero: ":/heroes/bolt.svg"
        heroSize: 720
        heroShape: 0.69
        heroSink: 0.3
        closable: true
        anchors.centerIn: parent
        Column {
            width: parent.width
            spacing: 38
            Caption { text: "هر بازی کمی انرژی می‌خواهد"; width: parent.width; align: Text.AlignHCenter; color: Theme.textOnBlue }
            RetryNote { id: again; anchors.horizontalCenter: parent.horizontalCenter }
            EnergyOffer { width: parent.width; picture: "cell-some"; light: Theme.accent }
            EnergyOffer { width: parent.width; picture: "cell-full"; light: Theme.pitchLight }
        }
    }
}
