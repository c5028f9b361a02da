import QtQuick
import Engine

// The body of every button: a lit shape that sinks a little under the finger. `caption` and `icon` are optional; `end` stands
// behind them, `over` lies on the whole face.
ButtonElement {
    id: root
    property string caption
    property string icon
    property color tone: Theme.surfaceHigh
    property color toneDeep: Theme.surface
    property color ink: Theme.text
    property int size: Theme.body
    property int weight: Font.Bold
    property real radius: Theme.radiusSmall + 10
    property bool glows: false
    default property alias content: face.data
    property alias end: tail.data
    property alias over: surface.data

    readonly property color upper: interactable ? tone : "#2b3a56"
    readonly property color lower: interactable ? toneDeep : "#222f47"
    readonly property color lettering: interactable ? ink : Theme.textFaint
    // How far its body stands out of the page.
    property real depth: 12

    implicitHeight: Theme.buttonHeight
    implicitWidth: Math.max(row.implicitWidth + Theme.margin * 2, 360)
    transform: Scale {
        origin { x: root.width / 2; y: root.height / 2 }
        xScale: root.pressed ? 0.97 : 1
        yScale: xScale
        Behavior on xScale {
            NumberAnimation { duration: root.pressed ? 80 : 300; easing.type: root.pressed ? Easing.OutQuad : Easing.OutBack }
        }
    }

    Glow {
        radius: root.radius
        color: root.glows && root.interactable ? root.toneDeep : Theme.shade
        strength: root.glows && root.interactable ? 0.55 : 0.4
        spread: root.pressed ? 14 : 30
        drop: root.pressed ? 4 : 12
    }
    PlateElement {
        anchors.fill: parent
        radius: root.radius
        tone: root.upper
        toneDeep: root.lower
        rim: root.interactable ? 0.45 : 0.12
        depth: root.depth
        sunk: root.pressed ? 0.75 : 0
    }
    Item { id: surface; width: parent.width; height: face.height; y: face.y }
    Item {
        id: face
        width: parent.width
        height: parent.height - root.depth
        y: root.pressed ? root.depth * 0.75 : 0
        Row {
            id: row
            anchors.centerIn: parent
            spacing: Theme.gap
            Icon {
                visible: root.icon !== ""
                name: root.icon
                tint: root.lettering
                size: root.size * 1.25
                anchors.verticalCenter: parent.verticalCenter
            }
            Caption {
                visible: root.caption !== ""
                text: root.caption
                color: root.lettering
                size: root.size
                weight: root.weight
                width: Math.min(implicitWidth, root.width - Theme.space * 2 - (root.icon ? root.size * 1.25 + Theme.gap : 0) - (tail.width ? tail.width + Theme.gap : 0))
                leastScale: 0.6
                anchors.verticalCenter: parent.verticalCenter
            }
            Row { id: tail; visible: width > 0; anchors.verticalCenter: parent.verticalCenter }
        }
    }
}
