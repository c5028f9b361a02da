import QtQuick
import Engine

// Night over a lit pitch: the ground that pages stand on.
Item {
    anchors.fill: parent
    Rectangle {
        anchors.fill: parent
        gradient: Gradient {
            GradientStop { position: 0; color: "#13233c" }
            GradientStop { position: 0.45; color: Theme.night }
            GradientStop { position: 1; color: "#082a24" }
        }
    }
    Repeater {
        // Mown stripes, fading away from the player.
        model: 7
        Rectangle {
            required property int index
            width: parent.width
            height: parent.height * 0.055
            y: parent.height * (0.30 + index * 0.11)
            color: Theme.pitchLight
            opacity: 0.014 + index * 0.006
        }
    }
    Rectangle {
        // The centre circle, far larger than the screen.
        width: parent.width * 1.25
        height: width
        radius: width / 2
        x: (parent.width - width) / 2
        y: parent.height * 0.62
        color: "transparent"
        border { width: 8; color: Theme.light }
        opacity: 0.045
    }
}
