pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common

// What a product costs, on the button that buys it.
PurchaseControl {
    id: root
    property int kind: PriceButton.Currency
    property string currency: "coin"
    property int size: Theme.body
    property int adverts: 1
    property int seen: 0
    property real radius: Theme.radiusSmall + height / 22
    property real depth: height / 12
    implicitWidth: 380
    implicitHeight: 132
    face: PriceButton {
        kind: root.kind
        currency: root.currency
        size: root.size
        adverts: root.adverts
        seen: root.seen
        radius: root.radius
        depth: root.depth
        anchors.fill: parent
    }
}
