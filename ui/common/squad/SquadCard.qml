pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common

// A player's card on the squad board, with his condition and his level.
SquadPlayerElement {
    id: root
    readonly property real unit: width / 420
    // Whether he who cannot play stands in a red light. It asks for an answer, so it is for the pitch.
    property bool alarming: fieldElement
    readonly property bool severelyInjured: injury.active && injury.source.endsWith("severe.svg")
    // A larger badge hangs higher, clear of the name.
    property real levelSize: 148
    readonly property bool levelIsLarge: levelSize > 148
    readonly property real levelUnit: unit * levelSize / 148

    button: tap
    cardRoot: face
    holder: emptyPlace
    draggingRoot: body.hand
    bannerAssetView: frame
    playerImage: body.photo
    selectionHighlight: body.border
    nameTxt: body.nameText
    ratingTxt: body.ratingText
    captainBadge: body.armband
    upgradeIcon: body.arrow
    newBadge: body.fresh
    energyBar: energy
    levelBadgeRoot: level
    levelBadgeTxt: rank
    levelRingFill: ring
    levelRingDeltaFill: gain
    levelRingBg: track
    levelGem: gem
    bannedIcon: redCard
    yellowCardIcon: yellowCard
    injuryIcon: injury
    contractIcon: contract
    subIcon: swapped
    playerPosRoot: slot
    playerPosTxt: slot.code
    positionElementTemplate: body.positionChip
    positionIconsContainer: body.positions
    ratingOutOfPositionColor: Theme.dangerSoft
    implicitWidth: 352
    implicitHeight: width * 600 / 420

    component Mark: ImageElement {
        width: root.unit * (root.badgeCount > 2 ? 84 : 116)
        height: width
    }

    PositionHolder { id: emptyPlace; anchors.fill: parent }
    ImageElement {
        // He stands on the grass.
        source: ":/squad/ground.svg"
        visible: root.fieldElement
        width: root.unit * 470
        height: root.unit * 120
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: root.unit * -46 }
    }
    DragElement { id: tap; anchors.fill: parent; sound: "none" }
    Item {
        id: face
        width: root.width
        height: root.height
        SquadCardBody {
            id: body
            anchors.fill: parent
            leastNameSize: 40
            pressed: tap.pressed
            playing: root.alarming
            outOfPosition: root.outOfPosition
            blocked: root.blocked
            barAbove: energy.active
            arrowTop: root.levelIsLarge ? 96 : 148

            EnergyBar { id: energy; x: root.unit * 54; y: root.unit * 350; width: root.unit * 312; height: root.unit * 42 }
            Column {
                x: root.unit * 446 - width
                y: root.unit * 134
                Mark { id: redCard; source: ":/squad/card-red.svg" }
                Mark { id: yellowCard; source: ":/squad/card-yellow.svg" }
                Mark { id: injury }
                Mark { id: contract }
                Mark { id: swapped; source: ":/squad/substituted.svg" }
            }
            GroupElement {
                id: level
                x: root.unit * -20
                y: root.unit * ((root.levelIsLarge ? 287 : 310) - root.levelSize / 2)
                width: root.unit * root.levelSize
                height: width
                GroupElement {
                    id: track
                    anchors.fill: parent
                    ImageElement { anchors.fill: parent; source: ":/squad/level.svg" }
                    RingElement { anchors { fill: parent; margins: root.levelUnit * 8 } thickness: root.levelUnit * 18; tone: tint; toneDeep: tint; value: 1; tint: Theme.surfaceHigh }
                }
                RingElement { id: gain; anchors { fill: parent; margins: root.levelUnit * 8 } thickness: root.levelUnit * 18; tone: tint; toneDeep: tint; tint: Theme.levelLight }
                RingElement { id: ring; anchors { fill: parent; margins: root.levelUnit * 8 } thickness: root.levelUnit * 18; tone: tint; toneDeep: tint }
                ImageElement { visible: gem.active; source: ":/squad/level-top.svg"; anchors.fill: gem }
                ImageElement { id: gem; width: root.levelUnit * 126; height: root.levelUnit * 171; anchors.centerIn: parent }
                Caption {
                    id: rank
                    size: root.levelUnit * 72
                    weight: Font.Black
                    color: gem.active ? Theme.gold : Theme.text
                    anchors { centerIn: parent; verticalCenterOffset: gem.active ? root.levelUnit * -18 : 0 }
                }
            }
        }
        BannerAssetView {
            id: frame
            bannerImage: body.metal
            gemOutlineImage: body.rim
            shadowImage: body.back
            severeInjuryIndicators: [body.punished]
        }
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
