import QtQuick
import Engine
import Foundation
import Screens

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

    component SwitchRow: Well {
        id: row
        property string icon
        property string caption
        readonly property alias toggle: knob
        width: parent.width
        height: 184
        Icon { id: picture; name: row.icon; tint: knob.on ? Theme.accent : Theme.textFaint; size: 84; anchors { left: parent.left; leftMargin: Theme.space; verticalCenter: parent.verticalCenter } }
        Caption { text: row.caption; weight: Font.Bold; anchors { left: picture.right; leftMargin: Theme.space; verticalCenter: parent.verticalCenter } }
        Switch { id: knob; anchors { right: parent.right; rightMargin: Theme.space; verticalCenter: parent.verticalCenter } }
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
            SwitchRow { id: music; icon: "music"; caption: "موسیقی" }
            SwitchRow { id: sfx; icon: "sound"; caption: "صداهای بازی" }
            SwitchRow { id: vibration; icon: "vibration"; caption: "لرزش" }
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
