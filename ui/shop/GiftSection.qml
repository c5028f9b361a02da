import QtQuick
import Engine
import Screens.Shop

// Today's gifts, on a panel that glows as long as one of them waits: then its title is golden.
SectionElement {
    id: root
    readonly property bool isReady: !Qt.colorEqual(title.color, Theme.light)
    titleTxt: title
    contentRoot: grid
    timerRoot: clock
    timerText: clock.label
    width: parent.width
    implicitHeight: grid.y + grid.height + Theme.space

    Item {
        anchors { fill: parent; leftMargin: -Theme.space; rightMargin: -Theme.space }
        Glow { visible: root.isReady; radius: 60; color: Theme.accent; strength: 0.5; spread: 44; drop: 0 }
        Flat { anchors.fill: parent; radius: 60; color: root.isReady ? Theme.gold : Theme.frame }
        PlateElement { anchors { fill: parent; margins: 5 } radius: 55; tone: root.isReady ? Theme.warm : Theme.surfaceHigh; toneDeep: root.isReady ? Theme.warmDeep : Theme.surface; rim: 0.2 }
    }
    Item {
        id: heading
        width: parent.width
        height: 148
        Row {
            anchors { left: parent.left; verticalCenter: parent.verticalCenter }
            spacing: Theme.gap
            Icon { name: "present"; size: 76; tint: title.color; anchors.verticalCenter: parent.verticalCenter }
            Caption { id: title; size: Theme.heading; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
        }
        ClockPill { id: clock; tint: Theme.textOnBlue; anchors { right: parent.right; verticalCenter: parent.verticalCenter } }
    }
    CellGrid { id: grid; section: root; anchors { left: parent.left; top: heading.bottom } }
    // A gift that was taken leaves no hole in the row.
    Item {
        readonly property int places: (root.columns - grid.visibleChildren.length % root.columns) % root.columns
        visible: places > 0
        width: places * (400 + root.spacing.width) - root.spacing.width
        height: 592
        anchors { right: parent.right; bottom: grid.bottom }
        Flat { anchors.fill: parent; radius: Theme.radius; color: Qt.alpha(Theme.hollow, 0.4); edge: 4; edgeTone: Qt.alpha(Theme.light, 0.08) }
        Column {
            anchors.centerIn: parent
            spacing: Theme.gap
            Icon { name: "present"; size: 170; tint: Theme.textFaint; opacity: 0.6; anchors.horizontalCenter: parent.horizontalCenter }
            Caption { text: "بعدی در راه است"; size: Theme.small; weight: Font.Bold; color: Theme.textSoft; anchors.horizontalCenter: parent.horizontalCenter }
        }
    }
}
