pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common

// What there is to win: in a row, wrapped up, or standing in an open present.
Item {
    id: root
    enum Form { Row, Wrapped, Open }
    property int form: Gift.Form.Row
    property alias paper: present.paper
    property string caption
    property bool faded: false // without its bow and its light
    property alias container: prizes
    readonly property Component prizeTemplate: prize

    readonly property bool isRow: form === Gift.Form.Row
    readonly property bool isOpen: form === Gift.Form.Open
    readonly property int count: prizes.visibleChildren.length
    implicitHeight: isOpen ? present.height + 40 : isRow ? 156 : 344
    implicitWidth: isOpen ? 480 : 460

    Item {
        anchors.fill: parent
        visible: root.form === Gift.Form.Wrapped
        PlateElement { anchors.fill: parent; radius: 44; tone: Theme.wrapLight; toneDeep: Theme.wrapDeep; rim: 0.3; depth: 14 }
        Rectangle { width: 76; anchors { top: parent.top; bottom: parent.bottom; bottomMargin: 14; horizontalCenter: parent.horizontalCenter } color: Theme.light; opacity: 0.07 }
        ImageElement { source: ":/prizes/bow-off.svg"; width: 210; height: 150; anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: -64 } }
    }
    OpenPresent {
        id: present
        visible: root.isOpen
        lit: !root.faded
        width: parent.width
        anchors.bottom: parent.bottom
        tags: Row { id: tags; spacing: 12; scale: Math.min(1, present.width * 0.92 / Math.max(width, 1)) }
        Item { id: inside; anchors.fill: parent }
    }

    Row {
        id: prizes
        parent: root.isOpen ? inside : root
        spacing: root.isRow ? 28 : root.isOpen ? -root.width * 0.1 : 16
        x: root.isRow ? parent.width - width : (parent.width - width) / 2
        y: root.isOpen ? parent.height - height + breath.offset : root.isRow ? 0 : 88
        scale: root.isOpen ? 1 : Math.min(1, (root.width - (root.isRow ? 0 : 30)) / Math.max(width, 1))
        transformOrigin: root.isRow ? Item.Right : Item.Top
    }
    // Whatever waits to be taken breathes.
    SequentialAnimation {
        id: breath
        property real offset: 0
        running: root.isOpen && root.visible && !root.faded
        loops: Animation.Infinite
        NumberAnimation { target: breath; property: "offset"; to: 10; duration: 1000; easing.type: Easing.InOutSine }
        NumberAnimation { target: breath; property: "offset"; to: 0; duration: 1000; easing.type: Easing.InOutSine }
    }
    PlateElement {
        visible: root.form === Gift.Form.Wrapped && root.caption !== ""
        radius: height / 2
        tone: Theme.wrapLight
        toneDeep: Theme.wrapDeep
        rim: 0.5
        width: label.implicitWidth + 56
        height: 66
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: -26 }
        Caption { id: label; text: root.caption; size: Theme.tiny; weight: Font.Bold; anchors.centerIn: parent }
    }

    Component {
        id: prize
        CurrencyPrizeElement {
            id: one
            readonly property int place: Array.from(prizes.visibleChildren).indexOf(one)
            readonly property real size: root.isRow ? 156 : root.isOpen ? root.width * (root.count > 2 ? 1.3 / root.count : root.count > 1 ? 0.53 : 0.62) : 140
            image: art.picture
            amountText: amount
            width: root.isRow ? size + 22 + amount.width : root.isOpen ? size : Math.max(size, amount.width)
            height: size + (root.isOpen || root.isRow ? 0 : 76)
            PrizeArt {
                id: art
                amount: hanging.text
                width: one.size
                height: one.size
                // Two lean towards each other.
                rotation: root.isOpen ? (root.count === 1 ? -6 : one.place % 2 ? -7 : 7) : 0
                x: root.isRow ? one.width - width : (one.width - width) / 2
            }
            Caption {
                id: amount
                visible: !root.isOpen
                size: 64
                weight: Font.Black
                x: root.isRow ? 0 : (one.width - width) / 2
                y: root.isRow ? (one.height - height) / 2 : one.height - height
            }
            PlateElement {
                // On the front of a present its amounts hang before everything else.
                parent: tags
                visible: root.isOpen && one.active
                radius: 28
                tone: Theme.light
                toneDeep: Theme.silver
                depth: 8
                width: hanging.width + 40
                height: 96
                Caption { id: hanging; text: amount.text; size: 70; weight: Font.Black; color: Theme.surface; anchors { centerIn: parent; verticalCenterOffset: -4 } }
            }
        }
    }
}
