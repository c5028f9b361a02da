import QtQuick
import Engine
import Screens.Common

// The list of a shop's tab: its sections stand below each other, and what scrolls up sinks into the night behind the balances.
Item {
    id: root
    property alias scroller: flick
    property alias shelves: column
    property real headerHeight
    property real shade
    property alias retry: note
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
    RetryNote { id: note; isPage: true; anchors.centerIn: parent }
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
