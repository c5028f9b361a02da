pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Prematch

// A club before the match: crest on its outer side, power towards the seam.
NextMatchTeamPanel {
    id: root
    property bool isHome: true
    property bool isShort: false
    readonly property real crest: isShort ? 390 : 470
    logoImg: logo
    fallbackLogo: ":/club/logos/none.svg"
    width: 900
    height: words.y + words.height

    GlowElement {
        anchors { fill: logo; margins: -70 }
        radius: root.crest / 2
        spread: 130
        hollow: false
        tint: Qt.alpha(root.clubColor, 0.75)
    }
    ImageElement {
        id: logo
        width: root.crest
        height: root.crest
        fit: ImageElement.Inside
        anchors { left: root.isHome ? parent.left : undefined; right: root.isHome ? undefined : parent.right; margins: 44; top: parent.top; topMargin: 0 }
    }
    Column {
        width: Math.min(256, 700 - root.crest) // up to the badge between the clubs
        anchors { verticalCenter: logo.verticalCenter; left: root.isHome ? logo.right : undefined; right: root.isHome ? undefined : logo.left; margins: 24 }
        Caption { width: parent.width; align: Text.AlignHCenter; text: "قدرت"; size: Theme.small; weight: Font.Bold; color: Theme.text }
        ClubNumber { width: parent.width; text: root.power; size: 134; color: root.powerColor; leastScale: 0.7 }
    }
    Column {
        id: words
        y: root.crest + (root.isShort ? 0 : 10)
        width: parent.width
        spacing: root.isShort ? 4 : 12
        Caption {
            width: parent.width - 80; anchors.horizontalCenter: parent.horizontalCenter; align: Text.AlignHCenter
            text: root.clubName; size: root.isShort ? 72 : 84; weight: Font.Black; leastScale: 0.6
        }
        Grid {
            anchors.horizontalCenter: parent.horizontalCenter
            horizontalItemAlignment: Grid.AlignHCenter
            verticalItemAlignment: Grid.AlignVCenter
            columns: root.isShort ? 2 : 1
            spacing: root.isShort ? 30 : 22
            Caption { text: root.rank; size: Theme.small; weight: Font.Medium; visible: text !== "" }
            Row {
                spacing: 14
                Repeater {
                    model: 5
                    Item {
                        id: slot
                        required property int index
                        readonly property string result: root.form[index] ?? ""
                        readonly property color tone: result === "W" ? Qt.darker(Theme.pitchLight, 1.25) : result === "L" ? Theme.danger : Qt.darker(Theme.textFaint, 1.3)
                        width: 84
                        height: 84
                        PlateElement { visible: slot.result !== ""; anchors.fill: parent; radius: 20; tone: slot.tone; toneDeep: Qt.darker(slot.tone, 1.3); rim: 0.3 }
                        Flat { visible: slot.result === ""; anchors.fill: parent; radius: 20; color: Qt.alpha(Theme.night, 0.35); edge: 3; edgeTone: Qt.alpha(Theme.light, 0.22) }
                        Caption { anchors.centerIn: parent; text: slot.result; size: Theme.small; weight: Font.Black }
                    }
                }
            }
        }
    }
}
