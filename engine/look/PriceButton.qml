pragma ComponentBehavior: Bound
import QtQuick
import Engine

// What a tap costs stands on the button, and its look says how one pays, the same everywhere: real money green, coins and
// other currencies dark with an orange rim, an advert blue, for nothing orange. 132 high in a cell, 228 on a page.
GameButton {
    id: root
    enum Kind { Money, Currency, Advert, Free }
    property int kind: PriceButton.Currency
    property string currency: "coin"
    property string unit: kind === PriceButton.Money ? "تومان" : ""
    property string text
    // For who needs the number as an element: its colour shows what is too dear.
    property alias label: number
    // How many adverts it takes, and how many he has seen: a stroke for each.
    property int adverts: 1
    property int seen: 0
    readonly property bool isCurrency: kind === PriceButton.Currency

    tone: kind === PriceButton.Money ? Theme.money : kind === PriceButton.Advert ? Theme.advert : Theme.accent
    toneDeep: kind === PriceButton.Money ? Theme.moneyDeep : kind === PriceButton.Advert ? Theme.advertDeep : Theme.accentDeep
    ink: kind === PriceButton.Free ? Theme.accentInk : Theme.text
    glows: kind === PriceButton.Free
    implicitHeight: 132
    implicitWidth: row.implicitWidth + Theme.margin * 2
    radius: Theme.radiusSmall + height / 22
    depth: height / 12

    Flat {
        visible: root.isCurrency
        anchors { fill: parent; margins: 7 }
        radius: root.radius - 7
        color: Theme.surfaceLow
    }
    Row {
        id: row
        anchors { centerIn: parent; verticalCenterOffset: strokes.visible ? -root.height * 0.08 : 0 }
        spacing: root.size * 0.3
        Icon {
            visible: root.kind === PriceButton.Advert
            name: "video"
            tint: root.lettering
            size: root.size * 1.2
            anchors.verticalCenter: parent.verticalCenter
        }
        ImageElement {
            visible: root.isCurrency && root.currency !== ""
            source: root.currency ? ":/prizes/" + root.currency + ".svg" : ""
            fit: ImageElement.Inside
            width: root.size * 1.2
            height: width
            anchors.verticalCenter: parent.verticalCenter
        }
        Caption {
            id: number
            text: root.text
            color: root.lettering
            size: root.size
            weight: Font.Black
            leastScale: 0.6
            width: Math.min(implicitWidth, root.width - root.size * (root.kind === PriceButton.Free ? 0.6 : 2.2))
            anchors.verticalCenter: parent.verticalCenter
        }
        Caption { visible: root.unit !== ""; text: root.unit; color: root.lettering; size: Math.max(root.size * 0.6, 40); weight: Font.Bold; anchors.verticalCenter: parent.verticalCenter }
    }
    Row {
        id: strokes
        visible: root.kind === PriceButton.Advert && root.adverts > 1
        spacing: 10
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: root.height * 0.1 }
        Repeater {
            model: strokes.visible ? root.adverts : 0
            Flat {
                required property int index
                width: Math.min(100, (root.width - 80) / root.adverts - 10)
                height: 12
                radius: 6
                color: Theme.light
                opacity: index < root.seen ? 1 : 0.3
            }
        }
    }
}
