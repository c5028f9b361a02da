import QtQuick
import Engine

// Where two clubs meet before a half: the stadium, the league's badge above, and below a tip and how far we are. What
// stands on the stage is placed on a canvas 1800 × 3900, whatever the phone.
Item {
    id: root
    default property alias actors: actors.data
    property alias badgeContent: badgeInside.data
    property alias content: scene
    property alias badge: badge
    property alias message: tip
    property alias percent: number
    property real progress: 0
    property real whiteness: 0
    readonly property bool isShort: height < 3500

    LayoutMirroring.enabled: false
    LayoutMirroring.childrenInherit: true
    clip: true

    PageBackground { source: ":/scenery/floodlit.svg" }
    Item {
        id: scene
        width: parent.width
        height: parent.height
        Item {
            id: actors
            width: 1800
            height: 3900
            scale: root.isShort ? 0.86 : 1
            transformOrigin: Item.Center
            y: root.height * 0.47 - 3900 * 0.47
        }
        Item {
            id: badge
            width: root.isShort ? 250 : 330
            height: width
            y: root.isShort ? 90 : 170
            anchors.horizontalCenter: parent.horizontalCenter
            Glow { radius: 80; color: Theme.light; strength: 0.4; spread: 70; drop: 0 }
            PlateElement { anchors.fill: parent; radius: 80; tone: Theme.surface; toneDeep: Theme.night; rim: 0.9 }
            Item { id: badgeInside; anchors.fill: parent }
        }
    }
    Item {
        height: 520
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; bottomMargin: root.isShort ? 110 : 200 }
        Caption {
            id: tip; width: 1180; height: 190; size: 60; lines: 2; wrap: Text.Wrap; align: Text.AlignHCenter
            alignVertically: Text.AlignBottom; anchors.horizontalCenter: parent.horizontalCenter
        }
        Caption {
            id: number; size: Theme.hero; weight: Font.Black
            color: Qt.tint(Theme.accent, Qt.alpha(Theme.light, root.whiteness))
            anchors { horizontalCenter: parent.horizontalCenter; bottom: bar.top; bottomMargin: 10 }
        }
        ProgressBar {
            id: bar
            height: 60
            value: root.progress
            from: Qt.tint(Theme.accentDeep, Qt.alpha(Theme.light, root.whiteness))
            to: Qt.tint(Theme.accent, Qt.alpha(Theme.light, root.whiteness))
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; leftMargin: 110; rightMargin: 110 }
        }
    }
}
