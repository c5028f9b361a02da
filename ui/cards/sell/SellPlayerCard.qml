pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common
import Screens.Cards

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
    borderImage: tile
    rareBorderSprite: ":/cards/tile-rare.svg"
    commonBorderSprite: ":/cards/tile-common.svg"
    implicitWidth: 410
    implicitHeight: face.height + 20

    ButtonElement {
        id: tap
        anchors.fill: parent
        sound: "none"
        scale: pressed ? 0.96 : 1
        Behavior on scale { NumberAnimation { duration: 120; easing.type: Easing.OutQuad } }
        ImageElement { id: tile; anchors.fill: parent }
        GroupElement {
            id: border
            anchors.fill: parent
            Rectangle {
                anchors.fill: parent
                radius: Theme.radius
                color: Qt.alpha(Theme.pitchLight, 0.26)
                border { width: 7; color: Theme.pitchLight }
            }
        }
        CardFace {
            id: face
            width: parent.width - 20
            anchors.centerIn: parent
        }
        CardBanner { id: frame; face: face }
        Row {
            // What the card's rank adds to its rating.
            spacing: 4
            anchors { left: parent.left; leftMargin: 62; top: parent.top; topMargin: 138 }
            Icon { name: "level"; size: 34; tint: Theme.pitchLight; anchors.verticalCenter: parent.verticalCenter }
            Caption { id: bonus; size: Theme.tiny; weight: Font.Black; edged: true }
        }
        GroupElement {
            id: fresh
            width: 96
            height: 50
            anchors { right: parent.right; rightMargin: 44; top: parent.top; topMargin: 52 }
            Rectangle { anchors.fill: parent; radius: height / 2; color: Theme.danger }
            Caption { anchors.centerIn: parent; text: "جدید"; size: 30; weight: Font.Black }
        }
        GroupElement {
            id: check
            width: 88
            height: 88
            anchors { right: parent.right; bottom: parent.bottom; margins: 2 }
            Rectangle { anchors.fill: parent; radius: 44; color: Theme.pitchLight; border { width: 6; color: Theme.light } }
            Icon { name: "check"; size: 50; anchors.centerIn: parent }
        }
    }
}
