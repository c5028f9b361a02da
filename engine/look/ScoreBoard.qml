pragma ComponentBehavior: Bound
import QtQuick
import Engine

// How it stands, on a plate of metal. Home is where reading starts. `metal`: gold, silver or slate.
GroupElement {
    id: root
    property int home: 0
    property int away: 0
    property alias homeLabel: first
    property alias awayLabel: second
    property string metal: "slate"
    property color homeColor: Theme.danger
    property color awayColor: Theme.info
    readonly property var tones: ({ gold: [Theme.gold, Theme.accentDeep, Theme.accentInk], silver: [Theme.silver, Theme.silverDeep, Theme.night], slate: [Theme.frame, Theme.frameDeep, Theme.text] })[metal]
    implicitWidth: 620
    implicitHeight: width * 0.43
    height: implicitHeight
    Glow { radius: root.height * 0.22; strength: 0.5 }
    PlateElement { anchors.fill: parent; radius: root.height * 0.22; tone: root.tones[0]; toneDeep: root.tones[1]; rim: 0.6; depth: root.height * 0.05 }
    component Side: Rectangle { width: root.height * 0.07; radius: width / 2; anchors { top: parent.top; bottom: parent.bottom; margins: root.height * 0.2 } }
    Side { color: root.homeColor; anchors { left: parent.left; leftMargin: root.height * 0.12 } }
    Side { color: root.awayColor; anchors { right: parent.right; rightMargin: root.height * 0.12 } }
    component Digits: Caption {
        width: root.width * 0.32
        align: Text.AlignHCenter
        size: root.height * 0.76
        weight: Font.Black
        color: root.tones[2]
        leastScale: 0.5
        anchors { verticalCenter: parent.verticalCenter; verticalCenterOffset: -root.height * 0.02 }
    }
    Digits { id: first; text: root.home; anchors { left: parent.left; leftMargin: root.width * 0.13 } }
    Rectangle { width: root.height * 0.16; height: root.height * 0.05; radius: height / 2; color: root.tones[2]; opacity: 0.7; anchors.centerIn: parent }
    Digits { id: second; text: root.away; anchors { right: parent.right; rightMargin: root.width * 0.13 } }
}
