pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common

// A toggle of two parts; the chosen one is lit.
SquadDisplayFilter {
    id: root
    statusButton: status
    levelButton: level
    levelUpgradeHint: hint
    implicitWidth: 640
    implicitHeight: 156

    component Half: ButtonElement {
        id: half
        property string caption
        property string icon
        property bool chosen
        width: (root.width - 40) / 2
        height: root.height - 24
        PlateElement { anchors.fill: parent; visible: half.chosen; radius: Theme.radiusSmall; tone: Theme.pitchLight; toneDeep: Theme.pitch; rim: 0.35 }
        Row {
            anchors.centerIn: parent
            spacing: 18
            scale: half.pressed ? 0.94 : 1
            Icon { name: half.icon; size: 60; tint: half.chosen ? Theme.light : Theme.textFaint; anchors.verticalCenter: parent.verticalCenter }
            Caption { text: half.caption; weight: Font.Bold; size: 50; color: half.chosen ? Theme.light : Theme.textSoft; anchors.verticalCenter: parent.verticalCenter }
        }
    }
    Panel { anchors.fill: parent }
    Row {
        anchors.centerIn: parent
        spacing: 16
        Half { id: status; caption: "وضعیت"; icon: "energy"; chosen: !root.showsLevels }
        Half { id: level; caption: "سطح"; icon: "star"; chosen: root.showsLevels }
    }
    ImageElement { id: hint; source: ":/squad/ready.svg"; width: 76; height: 76; anchors { right: parent.right; rightMargin: -20; top: parent.top; topMargin: -26 } }
}
