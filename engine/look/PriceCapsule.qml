import QtQuick
import Engine

// What something costs, on a button of any colour: the dark ground keeps white and red readable.
GroupElement {
    id: root
    property alias currency: amount.currency
    property alias text: amount.text
    property alias label: amount.label
    property alias color: amount.color
    property alias unit: amount.unit
    property int size: Theme.body
    implicitWidth: amount.implicitWidth + size * 0.9
    implicitHeight: size * 1.5
    Flat { anchors.fill: parent; radius: Math.min(height / 2, Theme.radiusSmall + 6); color: Theme.surfaceLow }
    CurrencyAmount { id: amount; size: root.size; weight: Font.Black; anchors.centerIn: parent }
}
