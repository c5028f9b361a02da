import QtQuick
import Engine

// An icon of a currency and a number beside it. Without a currency, or with a `unit`, real money.
GroupElement {
    id: root
    property string currency: "coin"
    property string unit
    property alias text: number.text
    property alias label: number
    property alias color: number.color
    property alias weight: number.weight
    property int size: Theme.body
    implicitWidth: row.implicitWidth
    implicitHeight: row.implicitHeight
    Row {
        id: row
        spacing: root.size * 0.3
        anchors.verticalCenter: parent.verticalCenter
        ImageElement {
            visible: root.currency !== ""
            source: root.currency ? ":/prizes/" + root.currency + ".svg" : ""
            fit: ImageElement.Inside
            width: root.size * 1.15
            height: width
            anchors.verticalCenter: parent.verticalCenter
        }
        Caption { id: number; size: root.size; weight: Font.Bold; anchors.verticalCenter: parent.verticalCenter }
        Caption { visible: root.unit !== ""; text: root.unit; color: number.color; size: root.size * 0.6; weight: Font.Bold; anchors.verticalCenter: parent.verticalCenter }
    }
}
