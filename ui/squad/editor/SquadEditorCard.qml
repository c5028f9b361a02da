pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common
import Screens.Squad

// A card to move around in the squad editor: its rating, and what his level or his place adds to it.
SquadEditorPlayerCardElement {
    id: root
    readonly property real unit: width / 420

    button: tap
    cardRoot: face
    placeholder: emptyPlace
    draggingRoot: body.hand
    bannerAssetView: frame
    playerImage: body.photo
    ratingTxt: body.ratingText
    additionalOverallTxt: bonusText
    nameTxt: body.nameText
    assignedPositionRoot: slot
    assignedPositionTxt: slot.code
    captainBadge: body.armband
    upgradeIcon: body.arrow
    notifIndicator: body.fresh
    positionElement: body.positionChip
    positionIconsContainer: body.positions
    ratingOutOfPositionColor: Theme.dangerSoft
    implicitWidth: 270
    implicitHeight: width * 600 / 420

    GroupElement { id: emptyPlace; anchors.fill: parent; ImageElement { anchors.fill: parent; source: ":/squad/holder.svg" } }
    DragElement { id: tap; anchors.fill: parent; sound: "none" }
    Item {
        id: face
        width: root.width
        height: root.height
        SquadCardBody {
            id: body
            anchors.fill: parent
            pressed: tap.pressed
            outOfPosition: root.outOfPosition
            border.visible: false
            Caption {
                id: bonusText
                size: root.unit * 54
                weight: Font.Black
                color: root.bonus > 0 ? Qt.lighter(Theme.pitchLight, 1.3) : root.bonus < 0 ? Theme.dangerSoft : Theme.textSoft
                x: root.unit * 372 - width
                y: root.unit * 128
            }
        }
        BannerAssetView { id: frame; bannerImage: body.metal; gemOutlineImage: body.rim; shadowImage: body.back }
    }
    SlotMark {
        id: slot
        z: 1
        unit: root.unit
        wrong: root.outOfPosition
        y: root.unit * 540
        anchors.horizontalCenter: parent.horizontalCenter
    }
}
