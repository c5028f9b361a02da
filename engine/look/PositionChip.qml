import QtQuick
import Engine

// Where a player plays: GK, CB, ST and so on, coloured by the line he stands in.
GroupElement {
    id: root
    property string position: "ST"
    property int size: Theme.tiny
    readonly property color line: position === "GK" ? "#e8a33d"
        : ["LB", "CB", "RB"].includes(position) ? "#3f8cff"
        : ["LM", "CM", "RM"].includes(position) ? "#2fb67c" : "#e4555a"
    implicitWidth: label.implicitWidth + size
    implicitHeight: size * 1.5
    Rectangle {
        anchors.fill: parent
        radius: height * 0.32
        gradient: Gradient {
            GradientStop { position: 0; color: Qt.lighter(root.line, 1.18) }
            GradientStop { position: 1; color: Qt.darker(root.line, 1.25) }
        }
    }
    Caption { id: label; anchors.centerIn: parent; text: root.position; size: root.size; weight: Font.Black }
}
