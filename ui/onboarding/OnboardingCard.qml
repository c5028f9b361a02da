import QtQuick
import Engine

// The first pages: the coach in the lights welcomes who comes, before him the card that is filled in, and a ball waits on its
// spot. `beside` stands next to him.
Item {
    id: root
    property alias title: heading.text
    property alias reason: why.text
    property alias beside: sign.data
    property alias backButton: back
    default property alias fields: column.data
    anchors.fill: parent

    Floodlights { lightY: 690 }
    ImageElement { source: ":/coach/upper.svg"; fit: ImageElement.Inside; width: 1010; height: 1247; x: root.width - width + 20; y: 236 }
    Item { id: sign; width: 860; height: 900; x: 90; y: 440 }
    IconButton { id: back; symbol: "back"; anchors { left: parent.left; top: parent.top; margins: Theme.margin } }
    Panel {
        id: card
        y: 1440
        width: 1672
        height: column.height + Theme.margin * 2 + 14
        radius: 64
        depth: 14
        tone: Theme.frame
        toneDeep: Theme.frameDeep
        anchors.horizontalCenter: parent.horizontalCenter
        Column {
            id: column
            y: Theme.margin
            width: parent.width - 160
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: Theme.space
            Caption { id: heading; width: parent.width; align: Text.AlignHCenter; size: 100; weight: Font.Black }
            Caption { id: why; visible: text !== ""; width: parent.width; align: Text.AlignHCenter; wrap: Text.WordWrap; color: Theme.textOnBlue; lineHeight: 1.25 }
        }
    }
    Item {
        // Where there is no room for it, it isn't missed.
        visible: root.height - card.y - card.height > 820
        width: 370
        height: 370
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 220 }
        SoftLight { width: 1500; height: 440; anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.bottom } color: Qt.alpha(Theme.pitchLight, 0.6) }
        ImageElement { source: ":/scenery/shade.svg"; width: 460; height: 92; anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.bottom; verticalCenterOffset: -6 } }
        ImageElement { source: ":/heroes/ball.svg"; anchors.fill: parent }
    }
}
