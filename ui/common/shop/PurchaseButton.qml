import QtQuick
import Engine
import Screens.Common

// What a product costs, on the button that buys it.
PurchaseControl {
    id: root
    property alias kind: face.kind
    property alias currency: face.currency
    property alias size: face.size
    property alias adverts: face.adverts
    property alias seen: face.seen
    property alias radius: face.radius
    property alias depth: face.depth
    button: face
    text: face.label
    implicitWidth: 380
    implicitHeight: 132
    PriceButton { id: face; anchors.fill: parent }
}
