import QtQuick
import Engine

// What each of the first pages is filled in on: a sign, a title, a line that says why, and the fields.
Panel {
    id: root
    property alias icon: sign.name
    property alias light: sign.light
    property alias title: heading.text
    property alias reason: why.text
    default property alias fields: column.data
    width: 1628
    height: column.height + Theme.margin * 2
    anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.verticalCenter; verticalCenterOffset: -parent.height * 0.05 }

    Column {
        id: column
        width: parent.width - Theme.margin * 2
        anchors.centerIn: parent
        spacing: Theme.space
        Medallion { id: sign; anchors.horizontalCenter: parent.horizontalCenter }
        Caption { id: heading; width: parent.width; align: Text.AlignHCenter; size: Theme.title; weight: Font.Black }
        Caption {
            id: why
            visible: text !== ""
            width: parent.width
            align: Text.AlignHCenter
            wrap: Text.WordWrap
            color: Theme.textSoft
            lineHeight: 1.3
        }
    }
}
