pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Match

// How it stands between two clubs: crests, names, and the score on a plate of metal whose points wear their colours. Home
// stands where reading starts. What is put into it stands below the plate, in the middle.
Item {
    id: root
    readonly property alias home: homeHeader
    readonly property alias away: awayHeader
    readonly property alias homeName: homeClub.label
    readonly property alias awayName: awayClub.label
    readonly property alias homeDigits: homeGoals
    readonly property alias awayDigits: awayGoals
    property string metal: "slate" // gold, silver or slate
    property int golden: 0 // whose goals shine: 1 home's, -1 away's
    property size plate: Qt.size(520, 222)
    property real crest: 236
    property int nameSize: Theme.body
    default property alias content: below.data
    readonly property var tones: ({
        gold: [Theme.gold, Theme.accentDeep, Theme.accentInk],
        silver: [Theme.silver, Theme.silverDeep, Theme.night],
        slate: [Theme.frame, Theme.frameDeep, Theme.text]
    })[metal]
    width: parent ? parent.width : 1800
    implicitHeight: crest + 100
    height: implicitHeight

    TeamHeader { id: homeHeader; nameText: homeClub.label; scoreText: homeGoals; logoImage: homeClub.logo; arrowImage: homePoint }
    TeamHeader { id: awayHeader; nameText: awayClub.label; scoreText: awayGoals; logoImage: awayClub.logo; arrowImage: awayPoint }

    component Club: Item {
        readonly property alias logo: picture
        readonly property alias label: words
        width: (root.width - root.plate.width) / 2 - 40
        height: root.height
        ImageElement { id: picture; width: root.crest; height: root.crest; fit: ImageElement.Inside; anchors.horizontalCenter: parent.horizontalCenter }
        Caption {
            id: words
            size: root.nameSize
            weight: Font.Bold
            leastScale: 0.62
            align: Text.AlignHCenter
            width: parent.width - 110
            anchors { horizontalCenter: parent.horizontalCenter; top: picture.bottom; topMargin: 8 }
        }
    }
    component Digits: Caption {
        size: root.plate.height * 0.79
        weight: Font.Black
        align: Text.AlignHCenter
        leastScale: 0.5
        width: root.plate.width * 0.42
        anchors { verticalCenter: parent.verticalCenter; verticalCenterOffset: root.plate.height * 0.01 }
    }
    component Point: ImageElement {
        width: root.plate.height / 3
        height: root.plate.height * 0.98
        anchors.verticalCenter: parent.verticalCenter
    }
    Club { id: homeClub; anchors.left: parent.left }
    Club { id: awayClub; anchors.right: parent.right }
    Item {
        id: board
        width: root.plate.width
        height: root.plate.height
        anchors.horizontalCenter: parent.horizontalCenter
        y: 10
        // Sides as the screen has them: the points are drawn for their own.
        Point { id: homePoint; source: ":/matchday/point-home.svg"; anchors { left: parent.left; leftMargin: -root.plate.height * 0.29 } }
        Point { id: awayPoint; source: ":/matchday/point-away.svg"; anchors { right: parent.right; rightMargin: -root.plate.height * 0.29 } }
        Glow { radius: root.plate.height * 0.13; strength: root.metal === "slate" ? 0.5 : 0.7; color: root.metal === "gold" ? Theme.accentDeep : Theme.shade }
        PlateElement { anchors.fill: parent; radius: root.plate.height * 0.1; tone: root.tones[0]; toneDeep: root.tones[1]; rim: 0.5; depth: root.plate.height * 0.045 }
        Flat { width: 3; height: parent.height * 0.5; color: root.tones[2]; opacity: 0.25; anchors.centerIn: parent }
        Digits { id: homeGoals; color: root.golden > 0 ? Theme.gold : root.tones[2]; anchors { left: parent.left; leftMargin: root.plate.width * 0.05 } }
        Digits { id: awayGoals; color: root.golden < 0 ? Theme.gold : root.tones[2]; anchors { right: parent.right; rightMargin: root.plate.width * 0.05 } }
    }
    Item { id: below; height: root.height - board.y - board.height; anchors { left: board.left; right: board.right; top: board.bottom } }
}
