import QtQuick
import Engine

// A green disc with a check: yours, done, chosen. `stamp()` presses it on.
Item {
    id: root
    property real size: 96
    property string symbol: "check"
    property color tone: Theme.sealLight
    property color toneDeep: Theme.pitch
    property color ink: Theme.light
    function stamp() { press.restart() }
    implicitWidth: size
    implicitHeight: size
    width: size
    height: size
    Glow { radius: root.width / 2; strength: 0.45; spread: root.width * 0.14; drop: root.width * 0.05 }
    PlateElement { anchors.fill: parent; radius: width / 2; tone: root.tone; toneDeep: root.toneDeep; rim: 0.6 }
    Icon { name: root.symbol; size: root.width * 0.6; tint: root.ink; anchors.centerIn: parent }
    SequentialAnimation {
        id: press
        PropertyAction { target: root; property: "opacity"; value: 0 }
        PropertyAction { target: root; property: "scale"; value: 1.6 }
        ParallelAnimation {
            NumberAnimation { target: root; property: "opacity"; to: 1; duration: 90 }
            NumberAnimation { target: root; property: "scale"; to: 1; duration: 200; easing.type: Easing.OutBack }
        }
    }
}
