import QtQuick
import Engine
import Foundation
import Screens.Club

RenamePopupView {
    id: root
    blurBackdrop: backdrop
    rect: frame
    logoImage: crest
    clubNameText: name
    newNameInput: field
    priceText: price.label
    confirmButton: confirm
    backButton: close
    errorText: error
    defaultLogoSprite: ":/club/logos/2.svg"
    onRefused: shaking.restart()

    Backdrop { id: backdrop }
    Panel {
        id: frame
        width: 1500
        height: content.height + 220 + Theme.margin
        blocksInput: true
        // It stands above the middle, clear of the keyboard.
        anchors { centerIn: parent; verticalCenterOffset: -260 }
        PlateElement { width: parent.width; height: 260; radius: frame.radius; tone: Qt.alpha(Theme.pitch, 0.6); toneDeep: Qt.alpha(Theme.pitch, 0); rim: 0.25 }
        IconButton { id: close; symbol: "close"; width: 112; height: 112; symbolSize: 50; anchors { left: parent.left; top: parent.top; margins: 40 } }
        Item {
            width: 400
            height: 400
            anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: -210 }
            Glow { radius: 200; color: Theme.gold; strength: 0.6; spread: 40; drop: 0 }
            Flat { anchors.fill: parent; radius: 200; color: Theme.pitchDeep }
            ImageElement { id: crest; anchors { fill: parent; margins: 20 } fit: ImageElement.Inside }
        }
        Column {
            id: content
            spacing: 44
            anchors { left: parent.left; right: parent.right; top: parent.top; topMargin: 220; leftMargin: Theme.margin; rightMargin: Theme.margin }
            Column {
                width: parent.width
                Caption { text: "نام فعلی باشگاه"; size: Theme.small; color: Theme.textSoft; anchors.horizontalCenter: parent.horizontalCenter }
                Caption { id: name; size: Theme.title; weight: Font.Black; width: Math.min(implicitWidth, parent.width); leastScale: 0.6; anchors.horizontalCenter: parent.horizontalCenter }
            }
            TextInputField {
                id: field
                icon: "pen"
                placeholder: "نام جدید"
                size: Theme.heading
                width: parent.width
                height: 190
                transform: Translate { id: shift }
                SequentialAnimation {
                    id: shaking
                    loops: 3
                    NumberAnimation { target: shift; property: "x"; to: 16; duration: 25 }
                    NumberAnimation { target: shift; property: "x"; to: -16; duration: 50 }
                    NumberAnimation { target: shift; property: "x"; to: 0; duration: 25 }
                }
            }
            Caption { id: error; width: parent.width; size: Theme.small; weight: Font.Bold; color: Theme.dangerSoft; align: Text.AlignHCenter; wrap: Text.WordWrap }
            PrimaryButton {
                id: confirm
                width: parent.width
                height: 190
                Row {
                    spacing: 44
                    anchors.centerIn: parent
                    Caption { text: "تغییر نام"; size: Theme.heading; weight: Font.Black; color: confirm.lettering; anchors.verticalCenter: parent.verticalCenter }
                    Flat {
                        visible: price.text !== ""
                        width: price.width + 70
                        height: 112
                        radius: 56
                        color: Theme.surfaceLow
                        anchors.verticalCenter: parent.verticalCenter
                        CurrencyAmount { id: price; currency: "money"; size: Theme.heading; anchors.centerIn: parent }
                    }
                }
            }
        }
    }
}
