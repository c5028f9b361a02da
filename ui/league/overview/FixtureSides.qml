pragma ComponentBehavior: Bound
import QtQuick
import Engine

// The two clubs of a match, the home side first, with room for the score between them.
Item {
    id: root
    property alias homeLogo: homeCrest
    property alias homeName: home
    property alias awayLogo: awayCrest
    property alias awayName: away
    property alias tone: ground.tone
    default property alias middle: score.data
    readonly property real nameWidth: (width - score.width - homeCrest.width * 2 - Theme.gap * 5 - 36) / 2

    component Crest: ImageElement { width: 164; height: 164; fit: ImageElement.Inside; anchors.verticalCenter: parent.verticalCenter }
    component Name: Caption { width: root.nameWidth; size: 58; weight: Font.Black; leastScale: 0.66; anchors.verticalCenter: parent.verticalCenter }

    PlateElement { id: ground; anchors.fill: parent; radius: Theme.radius; tone: Theme.frame; toneDeep: Theme.frameDeep; rim: 0.2 }
    Row {
        height: parent.height
        spacing: Theme.gap
        anchors.horizontalCenter: parent.horizontalCenter
        Name { id: home; align: Text.AlignLeft }
        Crest { id: homeCrest }
        Item { id: score; width: 320; height: parent.height }
        Crest { id: awayCrest }
        Name { id: away; align: Text.AlignRight }
    }
}
