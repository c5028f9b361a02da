import QtQuick
import Engine
import Screens.Prematch

// A club's blade across the stage, with its crest and its words. The other side is the same shape, turned by half.
Item {
    id: root
    property bool isHome: true
    property color clubColor
    property alias crest: crest
    property alias clubName: clubName
    property alias number: number
    property alias shade: shade
    property alias trails: trails
    width: 1800
    height: 3900

    component Layer: ImageElement { y: 440; width: 2600; height: 1700 }
    Item {
        // Around the middle of the stage.
        width: 1800
        height: 3650
        rotation: root.isHome ? 0 : 180
        Layer { source: ":/matchday/blade.svg"; tint: root.clubColor }
        Layer { source: ":/matchday/blade-light.svg" }
        Layer { id: shade; source: ":/matchday/blade-shade.svg" }
        Layer { id: trails; source: ":/matchday/rush.svg" }
    }
    GlowElement { anchors { fill: crest; margins: -60 } radius: 380; spread: 120; hollow: false; tint: Qt.alpha(Theme.light, 0.3) }
    ImageElement {
        id: crest
        width: 760
        height: 760
        fit: ImageElement.Inside
        x: (root.isHome ? 1300 : 500) - 380
        y: (root.isHome ? 1340 : 2310) - 380
    }
    Item {
        width: 850
        x: (root.isHome ? 465 : 1345) - 425
        y: root.isHome ? 1060 : 2040
        Caption { id: clubName; width: parent.width; size: 108; weight: Font.Black; align: Text.AlignHCenter; leastScale: 0.55 }
        Caption { id: caption; text: "قدرت"; size: Theme.body; color: Theme.textSoft; opacity: number.opacity; width: parent.width; align: Text.AlignHCenter; y: 145 }
        ClubNumber { id: number; size: 280; width: parent.width; y: 185 }
    }
}
