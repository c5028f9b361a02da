import QtQuick
import Engine

// What a tap costs stands on the button.
GameButton {
    id: root
    property alias currency: amount.currency
    property alias price: amount.text
    tone: Theme.pitchLight
    toneDeep: Theme.pitch
    glows: true
    implicitWidth: amount.implicitWidth + Theme.margin * 2
    CurrencyAmount { id: amount; anchors.centerIn: parent; size: root.size; color: root.lettering }
}
