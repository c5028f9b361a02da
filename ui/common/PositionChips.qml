pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common

// Behind the button stand the positions to choose from.
PositionFilters {
    id: root
    property real chipWidth: 184
    showButton: open
    hideButton: close
    panel: choice
    chipContainer: chips
    chipTemplate: Component {
        PositionFilterChip {
            label: code
            selectedHighlight: highlight
            width: root.chipWidth
            height: root.height
            Well { anchors.fill: parent }
            GroupElement {
                id: highlight
                anchors.fill: parent
                Flat { anchors.fill: parent; radius: Theme.radiusSmall; color: Theme.accent }
            }
            Caption { id: code; weight: Font.Black; size: Theme.small; anchors.centerIn: parent }
        }
    }
    implicitHeight: 120
    SecondaryButton {
        id: open
        caption: "انتخاب پست"
        size: Theme.small
        height: root.height
        depth: 8
        visible: !choice.active
        anchors.horizontalCenter: parent.horizontalCenter
    }
    GroupElement {
        id: choice
        width: strip.width
        height: parent.height
        anchors.horizontalCenter: parent.horizontalCenter
        Row {
            id: strip
            spacing: 70
            Row { id: chips; spacing: 36 } // Each has the room of a thumb.
            IconButton { id: close; symbol: "close"; width: root.height; height: root.height; symbolSize: 46 }
        }
    }
}
