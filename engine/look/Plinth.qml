import QtQuick
import Engine

// A drum of light on which the thing that matters stands. `light`: green, gold or blue. What is put into it stands on the
// disc, `stageHeight` high; `front` lies on the drum's face.
Item {
    id: root
    property string light: "gold"
    property real stageWidth: 800
    property real stageHeight: 1000
    default property alias content: stage.data
    property alias front: face.data
    implicitWidth: 1700
    implicitHeight: 820
    width: implicitWidth
    height: implicitHeight
    ImageElement { source: ":/scenery/plinth-" + root.light + ".svg"; coarse: true; anchors.fill: parent }
    Item { id: face; width: parent.width * 0.48; height: parent.height * 0.34; anchors.horizontalCenter: parent.horizontalCenter; y: parent.height * 0.29 }
    Item { id: stage; width: root.stageWidth; height: root.stageHeight; anchors.horizontalCenter: parent.horizontalCenter; y: parent.height * 0.215 - height }
}
