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
    implicitWidth: 280
    implicitHeight: 280
    ButtonElement {
        id: tap
        anchors.fill: parent
        Item {
            anchors { fill: parent; margins: 20 }
            scale: tap.pressed ? 0.92 : root.selected ? 1.1 : 1
            Behavior on scale { NumberAnimation { duration: 220; easing.type: Easing.OutBack } }
            Glow { visible: root.selected; radius: parent.width / 2; color: root.light; strength: 0.5; spread: 44; drop: 0 }
            ImageElement { id: picture; anchors.fill: parent; fit: ImageElement.Inside }
        }
    }
}
