import QtQuick
import Engine

// Stands in a button's place when there is nothing left to tap: a flat hollow that says why.
GroupElement {
    id: root
    property string text: "دریافت شد"
    property int size: Theme.small
    implicitWidth: 380
    implicitHeight: 132
    Flat { anchors.fill: parent; radius: Theme.radiusSmall; color: Qt.alpha(Theme.hollow, 0.7) }
    Row {
        anchors.centerIn: parent
        spacing: Theme.gap * 0.7
        Seal { size: root.size * 1.45; anchors.verticalCenter: parent.verticalCenter }
        Caption { text: root.text; size: root.size; weight: Font.Bold; color: Theme.textSoft; anchors.verticalCenter: parent.verticalCenter }
    }
}
