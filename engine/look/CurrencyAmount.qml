import QtQuick
import Engine

// An icon of a currency and a number beside it.
GroupElement {
    id: root
    property string currency: "coin"
    property alias text: number.text
    property alias label: number
    property alias color: number.color
    property int size: Theme.body
    readonly property var colours: ({ coin: Theme.accent, money: Theme.pitchLight, token: Theme.info, energy: Theme.gold,
                                      stamina: Theme.pitchLight, health: Theme.danger })
    implicitWidth: row.implicitWidth
    implicitHeight: row.implicitHeight
    Row {
        id: row
        spacing: root.size * 0.3
        anchors.verticalCenter: parent.verticalCenter
        Icon {
            name: root.currency
            tint: root.colours[root.currency] ?? Theme.text
            size: root.size * 1.15
            anchors.verticalCenter: parent.verticalCenter
        }
        Caption { id: number; size: root.size; weight: Font.Bold; anchors.verticalCenter: parent.verticalCenter }
    }
}
