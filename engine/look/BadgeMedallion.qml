import QtQuick
import Engine

// What waits for the player at the edge of a page: a medallion with a picture, a word below it and perhaps a pill across its
// lower edge. `ready` lights it up. A pulse is for its `medallion`: the caption stands still.
ButtonElement {
    id: root
    property string metal: "green"
    property string form: "hexagon"
    property string picture
    property string pill
    property bool ready: false
    property bool dot: false
    property alias caption: label.text
    property alias captionLabel: label
    property alias pillLabel: word
    property alias medallion: coin
    // For a picture that is more than an icon.
    property alias content: place.data
    readonly property color ink: metal === "gold" ? Theme.medalInk : Theme.text
    implicitWidth: 250
    implicitHeight: 286
    Item {
        id: coin
        width: 210
        height: 210
        anchors.horizontalCenter: parent.horizontalCenter
        scale: root.pressed ? 0.94 : 1
        SoftLight { visible: root.ready; anchors.centerIn: parent; width: 380; height: 380; color: Qt.alpha(Theme.accent, 0.5) }
        ImageElement { source: ":/medallions/" + root.form + "-" + root.metal + ".svg"; anchors.fill: parent }
        Item {
            id: place
            anchors { fill: parent; margins: 46 }
            Icon { visible: root.picture !== ""; name: root.picture; size: parent.width; tint: root.ink }
        }
        Flat {
            visible: word.text !== ""
            width: word.implicitWidth + 36
            height: 60
            radius: 30
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: -22 }
            color: root.metal === "gold" ? Theme.gold : Theme.pitch
            edge: 5
            edgeTone: Theme.night
            Caption { id: word; text: root.pill; size: Theme.tiny; weight: Font.Black; color: root.metal === "gold" ? Theme.medalInk : Theme.text; anchors.centerIn: parent }
        }
        Flat { visible: root.dot; width: 56; height: 56; radius: 28; color: Theme.danger; edge: 6; edgeTone: Theme.night; anchors { left: parent.left; top: parent.top; margins: 12 } }
    }
    Caption { id: label; size: Theme.small; weight: Font.Bold; edged: true; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: word.text !== "" ? -16 : 6 } }
}
