pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Rewards

// A day of the calendar. Today stands out: as high as four others, its presents open.
DailyLoginDayRow {
    id: root
    property bool isShort: false
    dayLabel: label
    dayNumber: number
    freeCell: free
    adCell: advert
    currentDayColor: Theme.accentInk
    otherDayColor: Theme.textSoft
    width: parent ? parent.width : 0
    height: isCurrent ? (isShort ? 870 : 960) : isShort ? 222 : 262

    PlateElement { visible: !root.isCurrent; anchors.fill: parent; radius: 44; tone: Theme.surfaceHigh; toneDeep: Theme.surface; rim: 0.14 }
    OpenCard { visible: root.isCurrent; anchors { fill: parent; topMargin: 40 } source: Qt.point(width * 0.75, 360) }

    // Today it is a golden tag on the upper rim.
    PlateElement {
        visible: root.isCurrent
        radius: 36
        tone: Theme.goldLight
        toneDeep: Theme.accent
        rim: 0.8
        depth: 12
        width: 440
        height: 140
        anchors.horizontalCenter: parent.horizontalCenter
    }
    Item {
        id: day
        width: root.isCurrent ? 440 : 176
        height: root.isCurrent ? 128 : root.height
        anchors.horizontalCenter: root.isCurrent ? parent.horizontalCenter : undefined
        anchors.left: root.isCurrent ? undefined : parent.left
        Grid {
            columns: root.isCurrent ? 2 : 1
            columnSpacing: 20
            verticalItemAlignment: Grid.AlignVCenter
            horizontalItemAlignment: Grid.AlignHCenter
            anchors.centerIn: parent
            Caption { id: label; text: "روز"; size: root.isCurrent ? 68 : Theme.small; weight: Font.Bold }
            Caption { id: number; size: root.isCurrent ? 96 : 104; weight: Font.Black; height: root.isCurrent ? implicitHeight : 120 }
        }
    }

    Row {
        anchors {
            left: root.isCurrent ? parent.left : day.right; right: parent.right; top: parent.top; bottom: parent.bottom
            leftMargin: root.isCurrent ? 48 : 0; rightMargin: root.isCurrent ? 48 : 18
        }
        topPadding: root.isCurrent ? (root.isShort ? 150 : 170) : 18
        spacing: 18
        LoginPresent { id: free; isLarge: root.isCurrent; isShort: root.isShort; width: (parent.width - 18) / 2; paper: "green" }
        LoginPresent { id: advert; isLarge: root.isCurrent; isShort: root.isShort; width: (parent.width - 18) / 2; paper: "blue"; isForAdvert: true }
    }
}
