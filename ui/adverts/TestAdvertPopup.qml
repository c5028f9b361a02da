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
        Rectangle {
            anchors.fill: parent
            gradient: Gradient {
                GradientStop { position: 0; color: Theme.surfaceHigh }
                GradientStop { position: 0.55; color: Theme.nightSoft }
                GradientStop { position: 1; color: Theme.night }
            }
        }
        IconButton {
            id: close
            symbol: "close"
            anchors { left: parent.left; top: parent.top; margins: Theme.margin }
        }
        Column {
            width: parent.width - Theme.margin * 4
            anchors.centerIn: parent
            spacing: Theme.margin
            Medallion { name: "video"; width: 420; anchors.horizontalCenter: parent.horizontalCenter }
            Item { width: 1; height: Theme.space }
            Caption { text: "تبلیغ آزمایشی"; size: Theme.title; weight: Font.Black; anchors.horizontalCenter: parent.horizontalCenter }
            Caption { id: hint; color: Theme.textSoft; anchors.horizontalCenter: parent.horizontalCenter }
            Item { width: 1; height: Theme.space }
            Caption { id: seconds; size: Theme.hero * 2; weight: Font.Black; color: Theme.accent; anchors.horizontalCenter: parent.horizontalCenter }
            ProgressBar { width: parent.width; value: root.progress }
        }
    }
}
