import QtQuick
import Engine
import Foundation

// What stands behind every popup.
BlurredBackdrop {
    id: root
    picture: shot
    anchors.fill: parent
    dimColor: Qt.alpha(Theme.dim, 0.62)
    ImageElement {
        id: shot
        anchors.fill: parent
        opacity: root.blurShare
    }
    Rectangle {
        anchors.fill: parent
        color: root.dimColor
        opacity: root.dimShare
        visible: !root.settled
    }
}
