import QtQuick
import Engine
import Screens.Club

// A shirt or a crest to choose; the chosen one is framed in gold and a little larger.
EditTeamAccountGridItem {
    id: root
    icon: picture
    button: tap
    height: 560
    ButtonElement {
        id: tap
        anchors.fill: parent
        scale: pressed ? 0.97 : 1
        Glow { visible: root.selected; radius: 44; color: Theme.accent; strength: 0.55; spread: 30; drop: 0 }
        PlateElement { visible: root.selected; anchors.fill: parent; radius: 44; tone: Theme.accent; toneDeep: Theme.accent }
        PlateElement {
            anchors { fill: parent; margins: root.selected ? 10 : 0 }
            radius: root.selected ? 36 : 44; tone: root.selected ? Theme.gainedTone : Theme.surfaceHigh
            toneDeep: root.selected ? Theme.pitchDeep : Theme.surface; rim: 0.16
        }
        ImageElement {
            id: picture
            fit: ImageElement.Inside
            width: parent.width * 0.76
            height: width
            scale: root.selected ? 1.14 : 1
            anchors.centerIn: parent
            Behavior on scale { NumberAnimation { duration: 200; easing.type: Easing.OutBack } }
        }
        Seal { visible: root.selected; size: 104; anchors { right: parent.right; top: parent.top; margins: 20 } }
    }
}
