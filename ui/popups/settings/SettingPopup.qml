import QtQuick
import Engine
import Foundation
import Screens.Popups

SettingPopupView {
    blurBackdrop: backdrop
    rect: frame
    musicToggle: music.toggle
    sfxToggle: sfx.toggle
    vibrationToggle: vibration.toggle
    closeButton: frame.closeButton
    telegramButton: telegram
    baleButton: bale
    eitaButton: eita

    component SwitchRow: ListRow {
        readonly property alias toggle: knob
        width: parent.width
        tint: knob.on ? Theme.accent : Theme.textFaint
        Switch { id: knob }
    }

    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        title: "تنظیمات"
        icon: "settings"
        anchors.centerIn: parent
        closable: true
        Column {
            width: parent.width
            spacing: Theme.gap
            SwitchRow { id: music; icon: "music"; title: "موسیقی" }
            SwitchRow { id: sfx; icon: "sound"; title: "صداهای بازی" }
            SwitchRow { id: vibration; icon: "vibration"; title: "لرزش" }
            Item { width: 1; height: Theme.gap }
            Caption { text: "کانال‌های تُلوار"; color: Theme.textSoft; size: Theme.small; anchors.horizontalCenter: parent.horizontalCenter }
            Row {
                width: parent.width
                spacing: Theme.gap
                SecondaryButton { id: telegram; caption: "تلگرام"; width: (parent.width - Theme.gap * 2) / 3 }
                SecondaryButton { id: bale; caption: "بله"; width: telegram.width }
                SecondaryButton { id: eita; caption: "ایتا"; width: telegram.width }
            }
        }
    }
}
