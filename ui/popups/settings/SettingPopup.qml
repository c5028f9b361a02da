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

    component SwitchRow: Item {
        readonly property alias toggle: knob
        property alias icon: sign.name
        property alias title: label.text
        width: parent.width
        height: 216
        PlateElement { anchors.fill: parent; radius: Theme.radius; tone: knob.on ? Theme.row : Theme.surface; toneDeep: Theme.rowDeep; rim: 0.3 }
        Flat {
            width: 144
            height: 144
            radius: 72
            color: Theme.hollow
            anchors { left: parent.left; leftMargin: 36; verticalCenter: parent.verticalCenter }
            Icon { id: sign; size: 92; tint: knob.on ? Theme.accent : Theme.textFaint; anchors.centerIn: parent }
        }
        Caption {
            id: label; size: Theme.heading; weight: Font.Black; color: knob.on ? Theme.text : Theme.textSoft
            anchors { left: parent.left; leftMargin: 216; verticalCenter: parent.verticalCenter }
        }
        Switch { id: knob; anchors { right: parent.right; rightMargin: 40; verticalCenter: parent.verticalCenter } }
    }

    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        title: "تنظیمات"
        hero: ":/heroes/gear.svg"
        heroSize: 600
        heroSink: 0.38
        heroLight: Theme.textOnBlue
        anchors.centerIn: parent
        closable: true
        Column {
            width: parent.width
            spacing: 28
            SwitchRow { id: music; icon: "music"; title: "موسیقی" }
            SwitchRow { id: sfx; icon: "sound"; title: "صداهای بازی" }
            SwitchRow { id: vibration; icon: "vibration"; title: "لرزش" }
            Item { width: 1; height: 10 }
            Caption { text: "کانال‌های تُلوار"; color: Theme.textOnBlue; weight: Font.Bold; anchors.horizontalCenter: parent.horizontalCenter }
            Row {
                width: parent.width
                spacing: 28
                SecondaryButton { id: telegram; caption: "تلگرام"; width: (parent.width - 56) / 3; height: 180 }
                SecondaryButton { id: bale; caption: "بله"; width: telegram.width; height: 180 }
                SecondaryButton { id: eita; caption: "ایتا"; width: telegram.width; height: 180 }
            }
        }
    }
}
