import QtQuick
import Engine

// What something cost before. A text's own line through it is lost where it is thinner than a pixel.
Caption {
    id: root
    words: text.replace(/<\/?s>/g, "")
    Flat { width: parent.width + root.size / 4; height: root.size / 10; color: root.color; anchors.centerIn: parent }
}
