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
    readonly property real nameWidth: (width - score.width - homeCrest.width * 2 - Theme.gap * 6) / 2

    component Crest: ImageElement { width: 124; height: 124; fit: ImageElement.Inside; anchors.verticalCenter: parent.verticalCenter }
    component Name: Caption { width: root.nameWidth; weight: Font.Bold; leastScale: 0.7; anchors.verticalCenter: parent.verticalCenter }

    PlateElement { id: ground; anchors.fill: parent; radius: Theme.radiusSmall; tone: Theme.surface; toneDeep: Theme.surfaceLow; rim: 0.08 }
    Row {
        height: parent.height
        spacing: Theme.gap
        anchors.horizontalCenter: parent.horizontalCenter
        Name { id: home; align: Text.AlignRight }
        Crest { id: homeCrest }
        Item { id: score; width: 280; height: parent.height }
        Crest { id: awayCrest }
        Name { id: away; align: Text.AlignLeft }
    }
}
