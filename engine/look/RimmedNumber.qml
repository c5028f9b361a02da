import QtQuick
import Engine

// A number like the one on a shirt: in any colour, also black or white, and readable on any ground by its rim.
TextElement {
    id: root
    property real size: 220
    // How bright it looks: yellow shines as white does.
    readonly property real brightness: 0.3 * color.r + 0.59 * color.g + 0.11 * color.b
    property color rim: brightness > 0.75 ? Theme.night : Theme.light
    property real rimWidth: 0.08
    color: Theme.text
    implicitWidth: picture.implicitWidth
    implicitHeight: picture.implicitHeight
    LetteringElement {
        id: picture
        text: root.shownText
        size: root.size
        face: [root.color]
        rim: root.rim
        rimWidth: root.rimWidth
        anchors.centerIn: parent
        width: implicitWidth
        height: implicitHeight
    }
}
