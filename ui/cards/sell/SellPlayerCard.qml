import QtQuick
import Engine
import Screens.Cards
import Screens.Common

// A card to pick for a sale.
SellPlayerCardElement {
    id: root
    bannerView: frame
    playerImage: face.photo
    ratingText: face.ratingText
    nameText: face.nameText
    additionalOverallText: bonus
    button: tap
    selectionBorder: border
    checkBox: check
    newIndicator: fresh
    positionElement: face.positionChip
    positionIconsContainer: face.positions
    borderImage: edge
    rareBorderSprite: ":/cards/edge.svg"
    commonBorderSprite: ""
    implicitWidth: 416
    implicitHeight: 612

    ButtonElement {
        id: tap
        anchors.fill: parent
        sound: "none"
        scale: pressed ? 0.96 : 1
        Behavior on scale { NumberAnimation { duration: 120; easing.type: Easing.OutQuad } }
        Item {
            // A chosen card rises towards the finger.
            width: parent.width
            height: parent.height
            y: border.active ? -14 : 0
            Behavior on y { NumberAnimation { duration: 120; easing.type: Easing.OutQuad } }
            GroupElement {
                id: border
                anchors.fill: face
                ImageElement { source: ":/cards/light.svg"; anchors { fill: parent; margins: -parent.width * 0.12 } }
            }
            CardFace {
                id: face
                width: 372
                anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 40 }
            }
            CardBanner { id: frame; face: face }
            // Around the card, where it leaves the rating alone.
            ImageElement { id: edge; anchors { fill: face; leftMargin: -16; rightMargin: -16; topMargin: -22; bottomMargin: -22 } }
            // White, also over the gold of a rare one.
            ImageElement { source: ":/squad/rim.svg"; visible: border.active; anchors { fill: face; leftMargin: -12; rightMargin: -12; topMargin: -17; bottomMargin: -17 } }
            Caption {
                // What the card's rank adds to its rating.
                id: bonus
                size: 50
                weight: Font.Black
                edged: true
                color: text === "0" ? Theme.textSoft : Theme.sealLight
                width: 110
                align: Text.AlignHCenter
                anchors { left: face.left; leftMargin: 40; top: face.top; topMargin: 126 }
            }
            Flat {
                id: freshGround
                visible: fresh.active
                width: 132
                height: 66
                radius: 33
                color: Theme.danger
                edge: 5
                edgeTone: Theme.light
                anchors { right: parent.right; top: parent.top; topMargin: 40 }
            }
            GroupElement {
                id: fresh
                anchors.fill: freshGround
                Caption { anchors.centerIn: parent; text: "جدید"; size: 40; weight: Font.Black }
            }
            GroupElement {
                id: check
                width: 136
                height: 136
                anchors { right: parent.right; bottom: face.bottom; margins: -6 }
                Flat { anchors { fill: parent; margins: -6 } radius: width / 2; color: Theme.light }
                Seal { size: 136 }
            }
        }
    }
}
