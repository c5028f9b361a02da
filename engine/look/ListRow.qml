import QtQuick
import Engine

// A row of a list: an icon, a title with a smaller line under it, and at the far end whatever the template puts there.
// `chosen` lifts the player's own row out of the others.
Item {
    id: root
    property string icon
    property color tint: Theme.accent
    property alias title: heading.text
    property alias detail: line.text
    property bool chosen: false
    default property alias content: end.data
    implicitWidth: 1400
    implicitHeight: 184

    PlateElement {
        anchors.fill: parent
        radius: Theme.radiusSmall
        tone: root.chosen ? Theme.pitch : Theme.surfaceLow
        toneDeep: root.chosen ? Theme.pitchDeep : Theme.surfaceLow
        rim: root.chosen ? 0.3 : 0.05
    }
    Icon {
        id: picture
        visible: root.icon !== ""
        name: root.icon
        tint: root.tint
        size: 84
        anchors { left: parent.left; leftMargin: Theme.space; verticalCenter: parent.verticalCenter }
    }
    Column {
        anchors {
            left: picture.visible ? picture.right : parent.left
            right: end.left
            leftMargin: Theme.space
            rightMargin: Theme.gap
            verticalCenter: parent.verticalCenter
        }
        Caption { id: heading; width: parent.width; weight: Font.Bold }
        Caption { id: line; visible: text !== ""; width: parent.width; size: Theme.small; color: Theme.textSoft }
    }
    Row {
        id: end
        spacing: Theme.gap
        anchors { right: parent.right; rightMargin: Theme.space; verticalCenter: parent.verticalCenter }
    }
}
