import QtQuick
import Engine

// A line that has to be read, in the colour of how grave it is.
GroupElement {
    id: root
    property color tone: Theme.accent
    readonly property alias picture: sign
    readonly property alias label: words
    property alias markup: words.markup
    property alias symbol: sign.source
    property alias symbolTint: sign.tint
    implicitHeight: 148
    height: 148
    Flat {
        anchors.fill: parent
        radius: Theme.radiusSmall
        color: Qt.tint(Theme.surfaceLow, Qt.alpha(root.tone, 0.18))
        edge: 3
        edgeTone: Qt.alpha(root.tone, 0.75)
    }
    Icon { id: sign; size: 84; tint: root.tone; anchors { left: parent.left; leftMargin: 40; verticalCenter: parent.verticalCenter } }
    Caption {
        id: words
        size: 48
        weight: Font.Bold
        leastScale: 0.7
        anchors { left: sign.right; leftMargin: 30; right: parent.right; rightMargin: 30; verticalCenter: parent.verticalCenter }
    }
}
