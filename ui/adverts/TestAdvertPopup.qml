import QtQuick
import Engine
import Screens.Adverts

// Stands where an advert network would show its film.
TestAdvertPopupView {
    id: root
    z: 2 // Over toasts too.
    secondsText: seconds
    hintText: hint
    closeButton: close

    GroupElement {
        anchors.fill: parent
        blocksInput: true
        Floodlights { lightY: plinth.y - 180 }
        Plinth {
            id: plinth
            stageWidth: 760
            stageHeight: 760
            y: (parent.height - 1960) / 2 + 590
            anchors.horizontalCenter: parent.horizontalCenter
            front: Caption { id: seconds; size: 240; weight: Font.Black; color: Theme.accent; anchors.centerIn: parent }
            ImageElement { source: ":/heroes/ball.svg"; anchors.fill: parent }
        }
        Column {
            spacing: Theme.space
            anchors { left: parent.left; right: parent.right; top: plinth.bottom; margins: Theme.margin * 2; topMargin: Theme.space }
            Caption { text: "تبلیغ آزمایشی"; size: Theme.hero; weight: Font.Black; anchors.horizontalCenter: parent.horizontalCenter }
            Caption { id: hint; weight: Font.Bold; color: Theme.textOnBlue; anchors.horizontalCenter: parent.horizontalCenter }
            ProgressBar { width: parent.width; height: 60; value: root.progress; from: Theme.accentDeep; to: Theme.accent }
        }
        IconButton {
            id: close
            symbol: "close"
            anchors { left: parent.left; top: parent.top; margins: Theme.margin }
        }
    }
}
