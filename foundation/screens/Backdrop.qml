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
        // A page that isn't blurred has to step back further.
        color: Qt.alpha(root.dimColor, root.dimColor.a + 0.2 * (1 - root.blurShare))
        opacity: root.dimShare
        visible: !root.settled
    }
}
