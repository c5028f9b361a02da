import QtQuick
import Engine
import Screens.Mainmenu

PlayTabView {
    feedbackBadge: feedback

    // Below the settings button, clear of the balances.
    FeedbackBadge {
        id: feedback
        button: tap
        iconImage: picture
        label: caption
        timerText: clock
        activeIconSprite: ":/moods/love.svg"
        disabledIconSprite: ":/moods/love-dim.svg"
        activeLabelColor: Theme.text
        disabledLabelColor: Theme.textFaint
        width: 190
        height: 250
        anchors { right: parent.right; rightMargin: 14; top: parent.top; topMargin: 230 }
        ButtonElement {
            id: tap
            anchors.fill: parent
            scale: pressed ? 0.94 : 1
            Behavior on scale { NumberAnimation { duration: 140; easing.type: Easing.OutQuad } }
            Rectangle {
                id: plate
                width: 150
                height: 150
                radius: 75
                color: Theme.surface
                anchors.horizontalCenter: parent.horizontalCenter
                Glow { radius: 75; spread: 18; drop: 8; z: -1 }
                ImageElement { id: picture; anchors { fill: parent; margins: 20 } fit: ImageElement.Inside }
            }
            Caption {
                id: caption
                text: "بازخورد"
                size: Theme.tiny
                weight: Font.Bold
                edged: true
                anchors { horizontalCenter: parent.horizontalCenter; top: plate.bottom; topMargin: 6 }
            }
            Caption {
                id: clock
                active: false
                size: Theme.tiny
                weight: Font.Bold
                color: Theme.gold
                edged: true
                anchors { horizontalCenter: parent.horizontalCenter; top: caption.bottom }
            }
        }
    }
}
