pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Prematch

// The answer to "may we play?": a word in its colour, and ten bars that fill as one reads.
ReadinessBarView {
    id: root
    readonly property color tone: [Theme.textFaint, Theme.pitchLight, Theme.gold, Theme.accentDeep, Theme.danger][band]
    readonly property bool known: band > 0
    height: 208

    Glow { radius: 48; color: root.tone; strength: root.known ? 0.5 : 0; spread: 34; drop: 0 }
    Flat { anchors.fill: parent; radius: 48; color: Theme.night; edge: 7; edgeTone: root.known ? root.tone : Theme.surfaceHigh }
    Item {
        id: word
        width: 460
        height: parent.height
        anchors.left: parent.left
        PlateElement { anchors.fill: parent; radius: 48; tone: root.known ? Qt.lighter(root.tone, 1.12) : Theme.surfaceHigh; toneDeep: root.known ? root.tone : Theme.surface; rim: 0.4 }
        Column {
            anchors { centerIn: parent; verticalCenterOffset: 8 }
            spacing: -18
            Caption { text: "آمادگی تیم"; size: root.known ? 42 : 64; weight: Font.Bold; color: root.known ? Theme.night : Theme.textSoft; anchors.horizontalCenter: parent.horizontalCenter }
            Caption { visible: root.known; text: root.label; size: 104; weight: Font.Black; color: Theme.night; anchors.horizontalCenter: parent.horizontalCenter }
        }
    }
    Row {
        id: bars
        spacing: 14
        anchors { left: word.right; right: parent.right; top: parent.top; bottom: parent.bottom; margins: 34 }
        readonly property real barWidth: (width - 9 * spacing) / 10
        Repeater {
            model: 10
            Item {
                id: bar
                required property int index
                readonly property real share: Math.max(0, Math.min(1, root.fill * 10 - index))
                width: bars.barWidth
                height: bars.height
                Flat { anchors.fill: parent; radius: 18; color: Theme.surfaceLow }
                PlateElement {
                    visible: bar.share > 0; anchors { left: parent.left; top: parent.top; bottom: parent.bottom }
                    width: Math.max(parent.width * bar.share, 30); radius: 18; tone: root.tone
                    toneDeep: Qt.darker(root.tone, 1.6); rim: 0.35
                }
            }
        }
    }
}
