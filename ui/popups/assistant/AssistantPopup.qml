import QtQuick
import Engine
import Screens.Popups

AssistantPopupView {
    id: root
    upperBodySprite: ":/coach/upper.svg"
    fullBodySprite: ":/coach/whole.svg"
    characterImage: coach
    bubble: speech
    hintText: words
    motion: AssistantPopupMotion {}

    ImageElement {
        id: coach
        fit: ImageElement.Inside
        width: root.characterSize.width
        height: root.characterSize.height
        x: root.width + root.characterPosition.x - width / 2
        y: root.height - root.characterPosition.y - height / 2 + root.characterDrop
    }
    VisualElement {
        id: speech
        width: root.bubbleWidth
        height: root.bubbleHeight || words.implicitHeight + Theme.margin * 1.4
        x: root.width + root.bubblePosition.x - width / 2
        y: root.height - root.bubblePosition.y - height
        transformOrigin: Item.Bottom
        Glow { radius: Theme.radius; strength: 0.4 }
        Flat {
            // The tail: a corner of a turned square looks out of the bubble.
            width: 84
            height: 84
            radius: 12
            rotation: 45
            color: Theme.text
            x: (parent.width - width) / 2 + root.tailOffset.x
            y: parent.height - height - root.tailOffset.y
        }
        Flat { anchors.fill: parent; radius: Theme.radius; color: Theme.text }
        Item {
            anchors.fill: parent
            clip: true
            Caption {
                id: words
                markup: true
                width: parent.width - Theme.margin * 2
                wrap: Text.Wrap
                align: Text.AlignHCenter
                color: Theme.night
                lineHeight: 1.15
                anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.verticalCenter }
            }
        }
    }
}
