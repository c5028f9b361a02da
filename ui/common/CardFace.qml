pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Foundation
import Screens.Common

// How every player's card is drawn: frame, player, rating, name and positions. `banner`, `outline` and `shadow` are for
// whoever frames the card; everything follows the width.
Item {
    id: root
    readonly property alias banner: frame
    readonly property alias outline: rim
    readonly property alias shadow: back
    readonly property alias photo: player
    readonly property alias nameText: title
    readonly property alias ratingText: rating
    readonly property alias positions: chips
    readonly property Component positionChip: Component { PositionIcon { height: root.unit * 56 } }
    readonly property real unit: width / 420

    // Light runs over the best cards.
    property alias shines: shine.active

    implicitWidth: 420
    implicitHeight: width * 600 / 420

    ImageElement {
        id: back
        anchors.fill: parent
        source: ":/cards/shadow.svg"
        hidden: Qt.rect(0.1, 0.1, 0.8, 0.68) // The frame lies over it.
    }
    ImageElement { id: frame; anchors.fill: parent }
    Item {
        // The player stands behind his name.
        x: root.unit * 56
        y: root.unit * 18
        width: root.unit * 256
        height: root.unit * 350
        clip: true
        ImageElement { id: player; fit: ImageElement.Inside; width: parent.width; height: root.unit * 384 }
    }
    Rectangle {
        x: root.unit * 42
        y: root.unit * 326
        width: root.unit * 336
        height: root.unit * 42
        gradient: Gradient {
            GradientStop { position: 0; color: "transparent" }
            GradientStop { position: 1; color: Qt.alpha(Theme.shade, 0.45) }
        }
    }
    Item {
        anchors { fill: parent; leftMargin: root.unit * 42; rightMargin: root.unit * 42; topMargin: root.unit * 58; bottomMargin: root.unit * 204 }
        Shine { id: shine; active: false; strength: 0.34 }
    }
    ImageElement { id: rim; anchors.fill: parent }
    Caption {
        id: rating
        size: root.unit * 88
        weight: Font.Black
        edged: true
        anchors { left: parent.left; leftMargin: root.unit * 44; top: parent.top; topMargin: root.unit * 44 }
    }
    NameCaption {
        id: title
        size: Math.max(root.unit * 58, 40) // The smallest that is easily read.
        weight: Font.Bold
        leastScale: 0.55
        align: Text.AlignHCenter
        width: root.unit * 322
        height: root.unit * 76
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: root.unit * 378 }
    }
    Row {
        id: chips
        spacing: root.unit * 8
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: root.unit * 466 }
    }
}
