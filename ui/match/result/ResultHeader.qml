import QtQuick
import Engine
import Screens.Match

// The score between both clubs with the clock as it stopped. A red strip says that the match was over before its time.
ResultHeaderElement {
    id: root
    property alias metal: line.metal
    readonly property alias score: line
    home: line.home
    away: line.away
    legText: leg
    timeText: time
    timeDivider: divider
    forfeitNotice: notice
    width: parent ? parent.width : 1800
    implicitHeight: line.height + (notice.active ? notice.height + 24 : 0)
    height: implicitHeight

    ScoreLine {
        id: line
        plate: Qt.size(620, 290)
        crest: 310
        height: 450
        Flat {
            width: clock.width + 88
            height: 128
            radius: 64
            color: Theme.hollow
            opacity: 0.82
            anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 20 }
        }
        Row {
            id: clock
            spacing: 24
            height: 128
            anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 20 }
            Caption { id: leg; size: 46; weight: Font.Bold; color: Theme.textSoft; anchors.verticalCenter: parent.verticalCenter }
            GroupElement {
                id: divider
                width: 3
                height: 52
                anchors.verticalCenter: parent.verticalCenter
                Flat { anchors.fill: parent; opacity: 0.25 }
            }
            Caption { id: time; size: 72; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
        }
    }
    GroupElement {
        id: notice
        active: false
        height: 112
        anchors { left: parent.left; right: parent.right; top: line.bottom; topMargin: 16; leftMargin: Theme.margin; rightMargin: Theme.margin }
        Flat { anchors.fill: parent; radius: Theme.radiusSmall; color: Qt.tint(Theme.hollow, Qt.alpha(Theme.danger, 0.36)); edge: 4; edgeTone: Theme.danger }
        Row {
            spacing: 22
            anchors.centerIn: parent
            Icon { name: "warning"; size: 60; tint: Theme.dangerSoft; anchors.verticalCenter: parent.verticalCenter }
            Caption { text: "بازی پیش از پایان وقت تمام شد"; size: 52; weight: Font.Bold; anchors.verticalCenter: parent.verticalCenter }
        }
    }
}
