import QtQuick
import Engine

// The list of a shop's tab: its sections stand below each other, and what scrolls up sinks into the night behind the balances.
Item {
    id: root
    property alias scroller: flick
    property alias shelves: column
    property real headerHeight
    property real shade
    property alias failureNote: note
    property alias retryButton: retry
    default property alias content: column.data

    Scroller {
        id: flick
        anchors.fill: parent
        Column {
            id: column
            x: Theme.margin
            width: root.width - 2 * Theme.margin
            topPadding: root.headerHeight + Theme.gap
            bottomPadding: Theme.margin
            spacing: 56
        }
    }
    GroupElement {
        id: note
        width: 900
        height: retry.y + retry.height
        anchors.centerIn: parent
        Caption { id: words; text: "این بخش باز نشد"; size: Theme.heading; weight: Font.Black; color: Theme.textSoft; anchors.horizontalCenter: parent.horizontalCenter }
        PrimaryButton { id: retry; icon: "repeat"; caption: "تلاش دوباره"; width: parent.width; anchors { top: words.bottom; topMargin: 44 } }
    }
    Rectangle {
        width: parent.width
        height: root.headerHeight + 130
        opacity: root.shade
        gradient: Gradient {
            GradientStop { position: 0; color: Theme.night }
            GradientStop { position: 0.6; color: Qt.alpha(Theme.night, 0.92) }
            GradientStop { position: 1; color: Qt.alpha(Theme.night, 0) }
        }
    }
}
