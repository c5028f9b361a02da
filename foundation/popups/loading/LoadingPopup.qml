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
            PropertyAction { target: words; property: "opacity"; value: 0 }
            PauseAnimation { duration: 220 }
            NumberAnimation { target: look; property: "opacity"; to: 1; duration: 160 }
            // Who has to wait for long is told so.
            PauseAnimation { duration: 1600 }
            NumberAnimation { target: words; property: "opacity"; to: 1; duration: 300 }
        }
        Item {
            id: look
            anchors.fill: parent
            Rectangle { anchors.fill: parent; color: Theme.dim; opacity: 0.7 }
            Item {
                id: place
                width: 260
                height: 260
                anchors.centerIn: parent
                Glow { radius: 130; color: Theme.pitchLight; strength: 0.5; spread: 110; drop: 0; hollow: false }
                ImageElement { id: ball; source: ":/heroes/ball.svg"; anchors.fill: parent }
            }
            Caption {
                id: words
                text: "یک لحظه…"
                weight: Font.Bold
                anchors { horizontalCenter: parent.horizontalCenter; top: place.bottom; topMargin: Theme.margin }
            }
        }
    }
}
