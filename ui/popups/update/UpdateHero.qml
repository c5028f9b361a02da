import QtQuick
import Engine

// The game's icon with an arrow that points up.
Item {
    anchors.fill: parent
    ImageElement { source: ":/wordmark/icon.svg"; anchors.fill: parent }
    ImageElement {
        source: ":/heroes/up.svg"; width: parent.width * 0.38; height: width
        anchors { right: parent.right; rightMargin: -parent.width * 0.17; bottom: parent.bottom; bottomMargin: parent.width * 0.03 }
    }
}
