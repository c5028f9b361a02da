import QtQuick
import Engine
import Screens.Shop

// What a product costs, on the button that buys it.
PurchaseControl {
    id: root
    property string icon
    property string unit
    property color iconTint: Theme.accent
    property alias tone: face.tone
    property alias toneDeep: face.toneDeep
    property alias glows: face.glows
    property int size: Theme.small
    button: face
    text: label
    implicitWidth: 380
    implicitHeight: 124
    GameButton {
        id: face
        anchors.fill: parent
        depth: 10
        radius: Theme.radiusSmall
        Row {
            anchors.centerIn: parent
            spacing: 14
            Icon { visible: root.icon !== ""; name: root.icon; tint: face.interactable ? root.iconTint : face.lettering; size: root.size * 1.25; anchors.verticalCenter: parent.verticalCenter }
            Caption { id: label; size: root.size; weight: Font.Black; color: face.lettering; anchors.verticalCenter: parent.verticalCenter }
            Caption { visible: root.unit !== ""; text: root.unit; size: Theme.tiny; color: face.lettering; anchors.verticalCenter: parent.verticalCenter }
        }
    }
}
