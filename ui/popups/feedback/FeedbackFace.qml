import QtQuick
import Engine
import Screens.Popups

// A face to answer with. The chosen one stands out in its own colours.
FeedbackFaceButton {
    id: root
    required property string mood
    required property color light
    labelColor: light
    selectedSprite: ":/moods/" + mood + ".svg"
    unselectedSprite: ":/moods/" + mood + "-dim.svg"
    button: tap
    faceImage: picture
    implicitWidth: selected ? 560 : 350
    implicitHeight: 560
    Behavior on implicitWidth { NumberAnimation { duration: 220; easing.type: Easing.OutBack } }
    ButtonElement {
        id: tap
        width: parent.width
        height: parent.width
        anchors.bottom: parent.bottom
        ImageElement {
            // Drawn once for its full size.
            id: picture
            width: 560
            height: 560
            fit: ImageElement.Inside
            anchors.centerIn: parent
            scale: parent.width / width * (tap.pressed ? 0.94 : 1)
        }
    }
}
