import QtQuick
import Engine

// What waits for payment. It rises over the popup's foot and takes the place of its way out.
GroupElement {
    id: root
    readonly property alias spendButton: spend
    readonly property alias bigSpendButton: bigSpend
    readonly property alias adButton: advert
    readonly property alias cancelButton: cancel
    property alias cost: spend.end
    property alias bigCost: bigSpend.end
    blocksInput: true
    active: false
    height: 310
    anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
    transform: Translate { id: rise }
    onActiveChanged: if (active) coming.restart()
    NumberAnimation { id: coming; target: rise; property: "y"; from: root.height; to: 0; duration: 250; easing.type: Easing.OutCubic }

    Glow { radius: 70; strength: 0.6; spread: 40; drop: 0 }
    PlateElement { anchors { fill: parent; bottomMargin: -80 } radius: 70; tone: Theme.surfaceHigh; toneDeep: Theme.surface; rim: 0.25 }
    Row {
        spacing: Theme.gap
        anchors { left: parent.left; right: parent.right; leftMargin: Theme.margin; rightMargin: Theme.margin; verticalCenter: parent.verticalCenter }
        PrimaryButton { id: spend; width: 600; height: 168 }
        GameButton { id: advert; width: 600; height: 168; caption: "تماشای تبلیغ"; icon: "video"; tone: Theme.advert; toneDeep: Theme.advertDeep }
        PrimaryButton { id: bigSpend; width: 1224; height: 168; caption: "پرداخت" }
        ButtonElement {
            id: cancel
            width: 400
            height: 168
            Caption { text: "انصراف"; size: Theme.body; weight: Font.Bold; color: Theme.textSoft; scale: cancel.pressed ? 0.94 : 1; anchors.centerIn: parent }
        }
    }
}
