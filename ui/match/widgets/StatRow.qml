pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Match

// The better number is white and heavy.
StatElement {
    id: root
    property string title
    homeText: first
    awayText: second
    width: parent ? parent.width : 1720

    component Value: Caption {
        property bool leads
        size: Theme.heading
        weight: leads ? Font.Black : Font.Bold
        color: leads ? Theme.text : Theme.textSoft
        anchors { bottom: bars.top; bottomMargin: 8 }
    }
    component Bar: Item {
        id: bar
        property real share
        property color tone
        // One as dark as its hollow gets an edge.
        readonly property bool isDark: tone.r * 0.299 + tone.g * 0.587 + tone.b * 0.114 < 0.22
        property bool fromLeft
        width: (parent.width - 16) / 2
        height: parent.height
        Flat { anchors.fill: parent; radius: height / 2; color: Theme.hollow; edge: 2; edgeTone: Qt.alpha(Theme.light, 0.08) }
        PlateElement {
            visible: bar.share > 0
            anchors { left: bar.fromLeft ? parent.left : undefined; right: bar.fromLeft ? undefined : parent.right }
            width: Math.max(parent.width * bar.share, height)
            height: parent.height
            radius: height / 2
            tone: Qt.lighter(bar.tone, 1.12)
            toneDeep: bar.tone
            rim: bar.isDark ? 1 : 0.5
        }
    }
    Value { id: first; leads: root.leader >= 0; anchors { left: parent.left; leftMargin: 10 } }
    Caption { text: root.title; size: Theme.small; color: Theme.textSoft; anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: first.verticalCenter } }
    Value { id: second; leads: root.leader <= 0; anchors { right: parent.right; rightMargin: 10 } }
    Item {
        id: bars
        width: parent.width
        height: 30
        anchors { verticalCenter: parent.verticalCenter; verticalCenterOffset: 38 }
        Bar { share: root.homeShare; tone: root.homeColor; anchors.left: parent.left }
        Bar { share: root.awayShare; tone: root.awayColor; fromLeft: true; anchors.right: parent.right }
    }
}
