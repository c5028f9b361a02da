import QtQuick
import Engine

// Says how long the quests are still there.
Well {
    default property alias words: row.data
    width: parent ? parent.width : 0
    height: 130
    radius: height / 2
    Row {
        id: row
        spacing: 20
        anchors.centerIn: parent
        Icon { name: "time"; size: 72; tint: Theme.gold; anchors.verticalCenter: parent.verticalCenter }
    }
}
