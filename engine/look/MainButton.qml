import QtQuick
import Engine

// The one big thing to do here: taller than `PrimaryButton`, with a light that runs over it. A price lies on it in a dark
// capsule.
PrimaryButton {
    id: root
    property alias currency: capsule.currency
    property alias price: capsule.text
    property alias priceLabel: capsule.label
    property bool running: true
    implicitHeight: 230
    size: 92
    weight: Font.Black
    radius: 64
    depth: 22
    end: PriceCapsule { id: capsule; size: root.size * 0.86; visible: text !== ""; anchors.verticalCenter: parent.verticalCenter }
    over: RunningLight {
        anchors.fill: parent
        radius: root.radius
        thickness: height * 0.8
        running: root.running && root.interactable
    }
}
