import QtQuick
import Engine
import Foundation

LoadingPopupView {
    spinner: ball
    GroupElement {
        anchors.fill: parent
        blocksInput: true
        // Taps wait from the first moment on. Most waits are over before anybody should see one.
        onVisibleChanged: if (visible) coming.restart()
        SequentialAnimation {
            id: coming
            PropertyAction { target: look; property: "opacity"; value: 0 }
            PauseAnimation { duration: 220 }
            NumberAnimation { target: look; property: "opacity"; to: 1; duration: 160 }
        }
        Item {
            id: look
            anchors.fill: parent
            Rectangle { anchors.fill: parent; color: Theme.dim; opacity: 0.7 }
            Item {
                width: 260
                height: 260
                anchors.centerIn: parent
                Glow { radius: 130; color: Theme.pitchLight; strength: 0.28; spread: 90; drop: 0; hollow: false }
                Rectangle {
                    anchors.fill: parent
                    radius: 130
                    gradient: Gradient {
                        GradientStop { position: 0; color: Theme.pitch }
                        GradientStop { position: 1; color: Theme.pitchDeep }
                    }
                }
                Icon { id: ball; name: "ball"; size: 176; anchors.centerIn: parent }
            }
        }
    }
}
