import QtQuick
import Engine

// A club's arrow at the goal that it attacks now, with its crest and its goals. The other club's is the same shape, turned by
// half.
Item {
    id: root
    property bool isHome: true
    readonly property alias body: body
    readonly property alias shade: shade
    readonly property alias trails: trails
    readonly property alias crest: crest
    readonly property alias clubName: clubName
    readonly property alias goals: goals
    readonly property real middle: isHome ? 1290 : 2460
    width: 1800
    height: 3900

    component Layer: ImageElement { y: 800; width: 2600; height: 980 }
    Item {
        // Around the middle between both.
        width: 1800
        height: 3750
        rotation: root.isHome ? 0 : 180
        Layer { id: body; source: ":/matchday/arrow.svg" }
        Layer { source: ":/matchday/arrow-light.svg" }
        Layer { id: shade; source: ":/matchday/arrow-shade.svg" }
        Layer { id: trails; source: ":/matchday/arrow-rush.svg"; opacity: 0 }
    }
    GlowElement { anchors { fill: crest; margins: -50 } radius: 300; spread: 110; hollow: false; tint: Qt.alpha(Theme.light, 0.32) }
    ImageElement {
        id: crest
        width: 600
        height: 600
        fit: ImageElement.Inside
        x: (root.isHome ? 1390 : 410) - 300
        y: root.middle - 300
    }
    Caption {
        id: goals
        size: 560
        weight: Font.Black
        color: Theme.light
        align: Text.AlignHCenter
        width: 600
        height: 600
        x: (root.isHome ? 800 : 1000) - 300
        y: root.middle - 320
    }
    Caption {
        id: clubName
        size: 108
        weight: Font.Black
        leastScale: 0.55
        align: root.isHome ? Text.AlignRight : Text.AlignLeft
        width: 1120
        height: 160
        x: root.isHome ? 600 : 80
        y: root.isHome ? 758 : 2826
    }
}
