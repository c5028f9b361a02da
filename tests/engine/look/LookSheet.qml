import QtQuick
import Engine

// Every part of the theme side by side, as screens put them together.
Item {
    LayoutMirroring.enabled: true
    LayoutMirroring.childrenInherit: true
    PageBackground {}
    Column {
        anchors { fill: parent; margins: Theme.margin }
        spacing: Theme.space

        Row {
            width: parent.width
            spacing: Theme.space
            Caption { text: "باشگاه تُلوار"; size: Theme.title; weight: Font.Black }
            Badge { text: "3"; anchors.verticalCenter: parent.verticalCenter }
            Badge { anchors.verticalCenter: parent.verticalCenter; color: Theme.accent }
        }
        Row {
            width: parent.width
            spacing: Theme.space
            CurrencyAmount { currency: "coin"; text: "12,450" }
            CurrencyAmount { currency: "money"; text: "8,200,000" }
            CurrencyAmount { currency: "energy"; text: "38/50" }
            CurrencyAmount { currency: "token"; text: "900" }
        }
        Row {
            width: parent.width
            spacing: Theme.gap
            PrimaryButton { caption: "شروع بازی"; icon: "whistle"; width: 560 }
            SecondaryButton { caption: "ترکیب"; icon: "team"; width: 500 }
        }
        Row {
            width: parent.width
            spacing: Theme.gap
            PriceButton { currency: "coin"; text: "250"; width: 400 }
            ConfirmButton { caption: "تایید"; width: 400 }
            PrimaryButton { caption: "خاموش"; interactable: false; width: 400 }
            IconButton { symbol: "settings" }
            IconButton { symbol: "close" }
        }
        Panel {
            width: parent.width
            height: 640
            padding: Theme.space
            Column {
                anchors.fill: parent
                spacing: Theme.gap
                Caption { width: parent.width; text: "وضعیت بازیکنان"; size: Theme.heading; weight: Font.Bold }
                Caption { width: parent.width; text: "آمادگی"; size: Theme.small; color: Theme.textSoft }
                ProgressBar { value: 0.72; width: parent.width }
                ProgressBar { value: 0.3; width: parent.width; from: Theme.accentDeep; to: Theme.accent }
                Well {
                    width: parent.width
                    height: 130
                    Caption { anchors { fill: parent; margins: 30 } text: "نتیجهٔ آخر: \u20662 - 1\u2069 برابر ستارهٔ شمال"; size: Theme.small }
                }
            }
        }
        Row {
            width: parent.width
            spacing: Theme.space
            TextInputField { placeholder: "نام باشگاه"; icon: "shield"; width: 900 }
            Switch { anchors.verticalCenter: parent.verticalCenter; on: true }
            Switch { anchors.verticalCenter: parent.verticalCenter }
        }
        LevelSlider { value: 0.6; width: 1200 }
        PopupFrame {
            title: "خروج از بازی"
            icon: "exit"
            anchors.horizontalCenter: parent.horizontalCenter
            Column {
                width: parent.width
                spacing: Theme.space
                Caption { width: parent.width; align: Text.AlignHCenter; text: "می‌خواهی از بازی خارج شوی؟"; color: Theme.textSoft }
                Row {
                    spacing: Theme.gap
                    anchors.horizontalCenter: parent.horizontalCenter
                    ConfirmButton { caption: "خروج"; width: 560 }
                    SecondaryButton { caption: "می‌مانم"; width: 560 }
                }
            }
        }
    }
    Row {
        anchors.bottom: parent.bottom
        width: parent.width
        Repeater {
            model: [["باشگاه", "shield"], ["تیم", "kit"], ["بازی", "ball"], ["بسته", "pack"], ["فروشگاه", "shop"]]
            TabButton {
                required property var modelData
                required property int index
                width: 360
                caption: modelData[0]
                icon: modelData[1]
                chosen: index === 2
            }
        }
    }
}
