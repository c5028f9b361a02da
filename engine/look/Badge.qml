import QtQuick
import Engine

// A small mark on a corner: something is new, or how many.
GroupElement {
    id: root
    property string text
    property color color: Theme.danger
    implicitWidth: Math.max(implicitHeight, label.implicitWidth + 26)
    implicitHeight: text ? 56 : 34
    Glow { radius: root.height / 2; color: root.color; spread: 12; drop: 0; strength: 0.5 }
    Flat { anchors.fill: parent; radius: height / 2; color: root.color }
    Caption { id: label; anchors.centerIn: parent; text: root.text; size: Theme.tiny; weight: Font.Black }
}
