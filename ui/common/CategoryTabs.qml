pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common

// The four lines of a team to choose from, the goalkeepers where reading starts. The chosen one grows out of the row.
CategoryFilters {
    id: root
    goalkeeperButton: keepers
    defenderButton: defenders
    midfielderButton: midfielders
    strikerButton: strikers
    property real gap: Theme.gap
    implicitHeight: 186
    implicitWidth: 1736

    component Tab: CategoryButton {
        id: tab
        property string caption
        upgradeIcon: arrow
        notif: dot
        width: (root.width - 3 * root.gap) / 4
        height: 150
        anchors.bottom: parent.bottom
        Well { anchors.fill: parent; visible: !tab.chosen }
        PlateElement {
            anchors.fill: parent
            visible: tab.chosen
            radius: Theme.radiusSmall
            tone: Theme.pitchLight
            toneDeep: Theme.pitch
            rim: 0.35
        }
        Caption {
            text: tab.caption
            size: Theme.small + 4
            weight: Font.Bold
            color: tab.chosen ? Theme.light : Theme.textSoft
            scale: tab.pressed ? 0.94 : 1
            anchors.centerIn: parent
        }
        ImageElement { id: arrow; x: 14; y: 14; width: 66; height: 66; source: ":/squad/ready.svg" }
        Badge { id: dot; x: 14; y: 14 }
    }
    Row {
        height: parent.height
        spacing: root.gap
        Tab { id: keepers; caption: "دروازه‌بان" }
        Tab { id: defenders; caption: "مدافع" }
        Tab { id: midfielders; caption: "هافبک" }
        Tab { id: strikers; caption: "مهاجم" }
    }
}
