pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Club

// The club's trophies on a lit wooden shelf. Those that it has yet to win are shadows.
TrophyGalleryRow {
    id: root
    scrollArea: scroll
    slotContainer: row
    slotTemplate: Component { Trophy { height: scroll.height } }
    implicitHeight: 490

    PlateElement { anchors.fill: parent; radius: 44; tone: Theme.surface; toneDeep: Theme.surfaceLow; rim: 0.16 }
    SoftLight { anchors { horizontalCenter: parent.horizontalCenter; top: parent.top } width: parent.width * 0.8; height: parent.height - 60; color: Qt.alpha(Theme.gold, 0.3) }
    PlateElement { anchors { left: parent.left; right: parent.right; bottom: parent.bottom } height: 76; radius: 6; tone: Theme.woodLight; toneDeep: Theme.woodDeep; rim: 0.6 }
    Scroller {
        id: scroll
        sideways: true
        anchors { fill: parent; leftMargin: 24; rightMargin: 24 }
        Row { id: row; spacing: 10 }
    }
}
