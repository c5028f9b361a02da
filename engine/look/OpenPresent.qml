import QtQuick
import Engine

// A present that can be taken now: open and lit, with what is in it looking out. `paper`: green, blue, red or violet.
Item {
    id: root
    property string paper: "green"
    property bool lit: true
    default property alias content: prize.data
    // What hangs on its front, such as amounts.
    property alias tags: front.data
    implicitWidth: 480
    height: width * 1.1
    Item {
        id: box
        width: parent.width
        height: width * 560 / 600
        anchors.bottom: parent.bottom
        ImageElement { source: ":/prizes/open-" + root.paper + "-back.svg"; anchors.fill: parent }
        ImageElement {
            visible: root.lit
            source: ":/prizes/shaft.svg"
            width: parent.width * 0.94
            height: width
            anchors.horizontalCenter: parent.horizontalCenter
            y: parent.height * 0.3 - height
        }
        Item { id: prize; width: parent.width * 0.62; height: width; anchors.horizontalCenter: parent.horizontalCenter; y: parent.height * 0.42 - height }
        ImageElement { source: ":/prizes/open-" + root.paper + "-front.svg"; anchors.fill: parent }
        ImageElement { visible: root.lit; source: ":/prizes/bow.svg"; width: parent.width * 0.52; height: width * 400 / 560; anchors.horizontalCenter: parent.horizontalCenter; y: parent.height * 0.22 }
        Row { id: front; spacing: 14; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: parent.height * 0.09 } }
    }
}
