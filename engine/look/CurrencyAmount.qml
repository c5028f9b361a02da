import QtQuick
import Engine

// An icon of a currency and a number beside it.
GroupElement {
    id: root
    property string currency: "coin"
    property alias text: number.text
    property alias label: number
    property alias color: number.color
    property int size: Theme.body
    implicitWidth: row.implicitWidth
    implicitHeight: row.implicitHeight
    Row {
        id: row
        spacing: root.size * 0.3
        anchors.verticalCenter: parent.verticalCenter
        ImageElement {
            source: ":/prizes/" + root.currency + ".svg"
            fit: ImageElement.Inside
            width: root.size * 1.15
            height: width
            anchors.verticalCenter: parent.verticalCenter
        }
        Caption { id: number; size: root.size; weight: Font.Bold; anchors.verticalCenter: parent.verticalCenter }
    }
}
