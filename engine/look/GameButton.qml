import QtQuick
import Engine

// The body of every button: a lit shape that sinks a little under the finger. `caption` and `icon` are optional.
ButtonElement {
    id: root
    property string caption
    property string icon
    property color tone: Theme.surfaceHigh
    property color toneDeep: Theme.surface
    property color ink: Theme.text
    property int size: Theme.body
    property real radius: Theme.radiusSmall + 10
    property bool glows: false
    default property alias content: face.data

    implicitHeight: Theme.buttonHeight
    implicitWidth: Math.max(row.implicitWidth + Theme.margin * 2, 360)
    opacity: interactable ? 1 : 0.45
    transform: Scale {
        origin { x: root.width / 2; y: root.height / 2 }
        xScale: root.pressed ? 0.95 : 1
        yScale: xScale
        Behavior on xScale {
            NumberAnimation { duration: root.pressed ? 80 : 300; easing.type: root.pressed ? Easing.OutQuad : Easing.OutBack }
        }
    }

    Glow {
        radius: root.radius
        color: root.glows ? root.toneDeep : Theme.shade
        strength: root.glows ? 0.42 : 0.3
        spread: root.pressed ? 12 : 26
        drop: root.pressed ? 4 : 12
    }
    Rectangle {
        anchors.fill: parent
        radius: root.radius
        gradient: Gradient {
            GradientStop { position: 0; color: root.pressed ? root.toneDeep : root.tone }
            GradientStop { position: 1; color: root.toneDeep }
        }
    }
    Rectangle {
        anchors { fill: parent; margins: 5; bottomMargin: parent.height * 0.52 }
        radius: root.radius - 5
        color: Theme.light
        opacity: root.pressed ? 0.03 : 0.1
    }
    Item {
        id: face
        anchors.fill: parent
        Row {
            id: row
            anchors.centerIn: parent
            spacing: Theme.gap
            Icon {
                visible: root.icon !== ""
                name: root.icon
                tint: root.ink
                size: root.size * 1.25
                anchors.verticalCenter: parent.verticalCenter
            }
            Caption {
                visible: root.caption !== ""
                text: root.caption
                color: root.ink
                size: root.size
                weight: Font.Bold
                width: Math.min(implicitWidth, root.width - Theme.space * 2 - (root.icon ? root.size * 1.25 + Theme.gap : 0))
                leastScale: 0.6
                anchors.verticalCenter: parent.verticalCenter
            }
        }
    }
}
