pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common

// How a card of the squad is drawn: frame, face, rating, name, positions and the marks that every squad page knows. Its
// measures are those of the 420 × 600 that all cards are drawn on. `x` is counted from the left on purpose: a face and its
// marks do not turn with the language.
Item {
    id: root
    readonly property real unit: width / 420
    // For a board whose names have the room to be read easily.
    property real leastNameSize: 0
    property bool pressed: false
    property bool playing: false
    property bool outOfPosition: false
    property bool blocked: false
    // Makes room for an energy bar above the name.
    property bool barAbove: false
    property real arrowTop: 148
    readonly property alias back: behind
    readonly property alias metal: frame
    readonly property alias rim: outline
    readonly property alias punished: dull
    readonly property alias photo: player
    readonly property alias border: selection
    readonly property alias hand: lifted
    readonly property alias ratingText: rating
    readonly property alias nameText: title
    readonly property alias positions: chips
    readonly property alias armband: captain
    readonly property alias arrow: ready
    readonly property alias fresh: newMark
    readonly property Component positionChip: Component { PositionIcon { height: root.unit * 56; outOfPositionColor: Qt.tint(Theme.dangerSoft, Qt.alpha(Theme.light, 0.6)) } }
    default property alias marks: face.data

    component Layer: ImageElement { anchors.fill: parent }
    // Reaches 40 beyond the card on every side.
    component Aura: ImageElement { anchors { fill: parent; margins: root.unit * -40 } }

    Item {
        id: face
        anchors.fill: parent
        scale: root.pressed && !lifted.active ? 0.97 : 1
        Behavior on scale { NumberAnimation { duration: 120; easing.type: Easing.OutQuad } }

        GroupElement {
            id: lifted
            anchors.fill: parent
            Aura { source: ":/squad/lift.svg"; transform: Translate { y: root.unit * 40 } }
            Aura { source: ":/squad/halo.svg"; tint: Theme.info }
        }
        Aura { source: ":/squad/halo.svg"; tint: Theme.danger; visible: root.blocked && root.playing }
        Layer { id: behind }
        Layer { id: frame }
        GroupElement { id: dull; active: false; anchors.fill: parent; Layer { source: ":/cards/punished.svg" } }
        ImageElement {
            id: player
            x: root.unit * 56
            y: root.unit * 16
            width: root.unit * 256
            height: root.unit * 384
            fit: ImageElement.Inside
            fillFrom: ImageElement.Top
            fillAmount: 350 / 384
            opacity: root.blocked ? 0.86 : 1
        }
        Layer { source: ":/squad/plate.svg" }
        Layer { source: ":/squad/corner.svg"; visible: root.outOfPosition }
        Layer { id: outline }
        Layer { source: ":/squad/rim.svg"; tint: Theme.danger; visible: root.blocked && root.playing }
        Layer { source: ":/squad/rim.svg"; tint: Theme.info; visible: lifted.active }
        ImageElement {
            id: selection
            source: ":/squad/border.svg"
            anchors { fill: parent; leftMargin: root.unit * -28; rightMargin: root.unit * -28; topMargin: root.unit * -40; bottomMargin: root.unit * -40 }
        }
        Caption {
            id: rating
            size: root.unit * 104
            weight: Font.Black
            x: root.unit * 376 - width
            y: root.unit * 14
        }
        NameCaption {
            id: title
            size: Math.max(root.unit * 60, root.leastNameSize)
            weight: Font.Bold
            leastScale: 0.62
            align: Text.AlignHCenter
            width: root.unit * 322
            height: root.unit * 74
            x: root.unit * 49
            y: root.unit * (root.barAbove ? 392 : 374)
        }
        Row { id: chips; spacing: root.unit * 8; y: root.unit * 462; anchors.horizontalCenter: parent.horizontalCenter }
        ImageElement { id: ready; z: 1; source: ":/squad/ready.svg"; x: root.unit * 4; y: root.unit * root.arrowTop; width: root.unit * 106; height: width }
        ImageElement { id: captain; z: 1; source: ":/squad/armband.svg"; x: root.unit * -8; y: root.unit * 8; width: root.unit * 150; height: root.unit * 116; rotation: -9 }
        GroupElement {
            id: newMark
            z: 1
            x: root.unit * -2
            // Below the others when the armband has taken its corner.
            y: root.unit * (captain.active ? 262 : 22)
            width: root.unit * 140
            height: root.unit * 70
            Flat { anchors.fill: parent; radius: height / 2; color: Theme.danger; edge: Math.max(root.unit * 5, 2); edgeTone: Theme.light }
            Caption { anchors.centerIn: parent; text: "جدید"; size: root.unit * 42; weight: Font.Black }
        }
    }
}
