pragma ComponentBehavior: Bound
import QtQuick
import Engine

// The word of a result, as large as its room allows. A gleam runs over its letters: `shine` is where it is, 0 at one end and 1
// at the other.
Item {
    id: root
    property alias text: letters.text
    property alias metal: letters.metal
    property real shine: -1
    property real most: 1560
    readonly property real grown: Math.min(most / Math.max(letters.implicitWidth, 1), height / Math.max(letters.implicitHeight, 1))

    Lettering {
        id: letters
        size: 400
        width: implicitWidth * root.grown
        height: implicitHeight * root.grown
        anchors.centerIn: parent
    }
    // A window in front of the same letters in white; the wider it is, the weaker.
    component Gleam: Item {
        id: gleam
        property real strength
        visible: root.shine > -0.2 && root.shine < 1.2
        clip: true
        height: letters.height * 1.4
        rotation: 16
        x: letters.x + letters.width * root.shine - width / 2
        anchors.verticalCenter: letters.verticalCenter
        Item {
            anchors.centerIn: parent
            rotation: -gleam.rotation
            LetteringElement {
                text: letters.text
                size: letters.size
                face: [Theme.light]
                // Unseen, but it has the letters measured like those below.
                edge: Qt.alpha(Theme.light, 0.004)
                opacity: gleam.strength
                width: letters.width
                height: letters.height
                x: -width / 2 - letters.width * (root.shine - 0.5)
                y: -height / 2
            }
        }
    }
    Gleam { width: 230; strength: 0.28 }
    Gleam { width: 130; strength: 0.34 }
    Gleam { width: 56; strength: 0.5 }
}
