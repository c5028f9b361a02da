import QtQuick
import Engine

// What can be done once the card is there. The inviting button is the next pack, or the way on when there is none.
GroupElement {
    id: root
    property alias continueButton: onward
    property alias oneMoreButton: another
    height: 400
    anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
    PlateElement {
        anchors { fill: parent; bottomMargin: -100 }
        radius: 70
        tone: Theme.surfaceHigh
        toneDeep: Theme.nightSoft
        rim: 0.3
    }
    PrimaryButton {
        id: another
        caption: "یکی دیگر باز کن"
        icon: "pack"
        size: Theme.heading
        width: 1060
        height: 196
        depth: 20
        anchors { left: parent.left; leftMargin: Theme.margin; top: parent.top; topMargin: Theme.margin }
    }
    GameButton {
        id: onward
        readonly property bool isAlone: !another.active
        caption: "ادامه"
        size: Theme.heading
        height: 196
        depth: 20
        tone: isAlone ? Theme.accent : Theme.surfaceHigh
        toneDeep: isAlone ? Theme.accentDeep : Theme.surface
        ink: isAlone ? Theme.accentInk : Theme.text
        glows: isAlone
        anchors { left: isAlone ? parent.left : another.right; leftMargin: isAlone ? Theme.margin : Theme.space; right: parent.right; rightMargin: Theme.margin; top: another.top }
    }
}
