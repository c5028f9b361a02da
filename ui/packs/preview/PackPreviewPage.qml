pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Foundation
import Screens.Common
import Screens.Packs

PackPreviewPageView {
    id: root
    readonly property real packMiddle: (words.y + words.height + foot.y) / 2
    // The pack's own hue, as bright as a room in which everything can be read, and as its lamps.
    readonly property color room: Qt.hsla(Math.max(previewTint.hslHue, 0), Math.min(previewTint.hslSaturation, 0.8), 0.27, 1)
    readonly property color lamp: Qt.hsla(Math.max(previewTint.hslHue, 0), Math.min(previewTint.hslSaturation, 0.8), 0.58, 1)

    packNameText: name
    descriptionText: description
    packImage: pack
    packIconRect: icon
    packShadow: shadow
    backgroundBlur: blur
    tearAnimator: tear
    captions: captions
    infoButton: info
    backButton: back
    messageObject: message
    coin: forCoins
    money: forMoney
    ad: forAdvert
    free: forNothing
    listPriceText: formerPrice
    defaultTintColor: Theme.info

    BackgroundBlur {
        id: blur
        anchors.fill: parent
        source: stadium
        soft: far
        PageBackground { id: stadium }
        ImageElement { id: far; opacity: 0; anchors.fill: parent }
    }
    Rectangle {
        anchors.fill: parent
        gradient: Gradient {
            GradientStop { position: 0; color: Qt.alpha(Theme.night, 0.75) }
            GradientStop { position: 0.3; color: Qt.alpha(root.room, 0.8) }
            GradientStop { position: 0.66; color: Qt.alpha(root.room, 0.8) }
            GradientStop { position: 0.9; color: Qt.alpha(Theme.night, 0.94) }
        }
    }
    HeroLight { width: 3000; turning: 3; count: 22; color: root.lamp; strength: 0.8; x: (parent.width - width) / 2; y: root.packMiddle - height / 2 }
    // Not among the words: a speck beside a Persian letter reads as its dot.
    SparkField {
        kind: SparkField.Dust
        anchors { fill: parent; topMargin: 560; bottomMargin: 620 }
        streaming: true; count: 30; colors: [Theme.light, Qt.lighter(root.lamp, 1.3)]; size: 42; speed: 50; life: 8
    }

    ImageElement { id: shadow; source: ":/scenery/shade.svg"; width: icon.width * 0.66; height: width / 5; x: (parent.width - width) / 2; y: icon.y + icon.height + 20 }
    Item {
        id: icon
        width: Math.min(1430, (foot.y - words.y - words.height) * 0.56)
        height: width * 640 / 480
        x: (parent.width - width) / 2
        y: root.packMiddle - height / 2
        PackTearAnimator {
            id: tear
            anchors.fill: parent
            sound: "none"
            iconRect: icon
            sourceImage: pack
            leftHalf: left
            rightHalf: right
            leftHalfImage: leftPicture
            rightHalfImage: rightPicture
            light: core
            scraps: scraps
            Item {
                id: core
                anchors.centerIn: parent
                opacity: 0
                LightRays { anchors.centerIn: parent; width: 3600; height: width; color: Qt.alpha(Theme.goldLight, 0.7); count: 20 }
                SoftLight { anchors.centerIn: parent; width: 2400; height: width; hot: true; color: Theme.ray }
                SoftLight { anchors.centerIn: parent; width: 1100; height: 1500; color: Theme.light }
            }
            ImageElement { id: pack; fit: ImageElement.Inside; anchors.fill: parent }
            Item { id: left; anchors.fill: parent; ImageElement { id: leftPicture; fit: ImageElement.Inside; anchors.fill: parent } }
            Item { id: right; anchors.fill: parent; ImageElement { id: rightPicture; fit: ImageElement.Inside; anchors.fill: parent } }
            SparkField {
                id: scraps; kind: SparkField.Confetti; anchors.centerIn: parent; width: 200; height: 1100; count: 40
                colors: [root.lamp, Qt.lighter(root.lamp, 1.3), root.room, Theme.light, Theme.gold]; size: 90; speed: 2800
                life: 0.9; gravity: 900
            }
        }
    }
    Item {
        id: captions
        anchors.fill: parent
        Item {
            id: words
            height: description.y + description.height
            anchors { left: parent.left; right: parent.right; top: parent.top; topMargin: 210; leftMargin: Theme.margin; rightMargin: Theme.margin }
            IconButton { id: back; symbol: "back"; anchors.left: parent.left }
            IconButton { id: info; symbol: "info"; anchors.right: parent.right }
            Caption {
                id: name; size: Theme.title; weight: Font.Black; leastScale: 0.6; align: Text.AlignHCenter
                width: parent.width - 2 * 180
                anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: back.verticalCenter }
            }
            Caption { id: description; color: Theme.textOnBlue; anchors { horizontalCenter: parent.horizontalCenter; top: back.bottom; topMargin: 14 } }
        }
        GroupElement {
            id: message
            anchors.fill: parent
            // A finger on the pack's corner says it without words.
            Item {
                x: icon.x + icon.width * 0.68
                y: icon.y + icon.height * 0.72
                width: 420
                height: width
                Repeater {
                    model: 3
                    Flat {
                        required property int index
                        readonly property real size: 150 + index * 130
                        width: size
                        height: size
                        radius: size / 2
                        x: 104 - size / 2
                        y: 97 - size / 2
                        color: "transparent"
                        edge: 9 - index * 2
                        edgeTone: Qt.alpha(Theme.light, 0.8 - index * 0.25)
                        SequentialAnimation on scale {
                            loops: Animation.Infinite
                            running: message.visible
                            NumberAnimation { from: 0.6; to: 1.1; duration: 900; easing.type: Easing.OutCubic }
                            PauseAnimation { duration: 300 }
                        }
                    }
                }
                ImageElement {
                    source: ":/packs/finger.svg"
                    anchors.fill: parent
                    transformOrigin: Item.BottomRight
                    SequentialAnimation on scale {
                        loops: Animation.Infinite
                        running: message.visible
                        NumberAnimation { to: 0.9; duration: 140; easing.type: Easing.OutQuad }
                        NumberAnimation { to: 1; duration: 360; easing.type: Easing.OutBack }
                        PauseAnimation { duration: 700 }
                    }
                }
            }
            Caption { text: "روی بسته بزن تا باز شود"; size: 76; weight: Font.Black; anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.bottom; verticalCenterOffset: -300 } }
        }
        Item {
            id: foot
            height: 228
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; leftMargin: Theme.margin; rightMargin: Theme.margin; bottomMargin: 130 }
            PurchaseControl {
                id: forCoins
                anchors.fill: parent
                face: MainButton {
                    readonly property TextElement label: priceLabel
                    caption: "بخر و باز کن"
                    currency: "coin"
                    anchors.fill: parent
                }
            }
            PurchaseControl {
                id: forMoney
                anchors.fill: parent
                face: PrimaryButton {
                    id: moneyButton
                    readonly property TextElement label: price.label
                    caption: "بخر و باز کن"
                    tone: Theme.money
                    toneDeep: Theme.moneyDeep
                    ink: Theme.text
                    size: 92
                    weight: Font.Black
                    radius: 64
                    depth: 22
                    anchors.fill: parent
                    end: PriceCapsule { id: price; currency: ""; unit: "تومان"; size: 79; anchors.verticalCenter: parent.verticalCenter }
                    over: RunningLight { anchors.fill: parent; radius: moneyButton.radius; thickness: height * 0.8; running: true }
                }
            }
            PurchaseButton { id: forAdvert; kind: PriceButton.Advert; size: 96; radius: 64; depth: 22; adverts: root.adverts; seen: root.seenAdverts; anchors.fill: parent }
            PurchaseButton { id: forNothing; kind: PriceButton.Free; size: 100; radius: 64; depth: 22; anchors.fill: parent }
            GroupElement {
                active: formerPrice.active
                width: formerPrice.width + 70
                height: 100
                rotation: 5
                anchors { right: parent.right; rightMargin: 46; verticalCenter: parent.top }
                PlateElement { anchors.fill: parent; radius: 22; tone: Theme.danger; toneDeep: Theme.dangerDeep; rim: 0.5; depth: 8 }
                FormerPrice { id: formerPrice; size: 58; weight: Font.Black; anchors { centerIn: parent; verticalCenterOffset: -4 } }
            }
        }
    }
}
