import QtQuick
import Engine

// A player's name. One that would have to shrink much is drawn without its first word: people know him by the others.
Caption {
    id: root
    // How wide it may become.
    property real room: width
    readonly property int firstEnd: text.trim().indexOf(" ")
    words: room > 0 && firstEnd > 0 && whole.advanceWidth * 0.8 > room ? text.trim().slice(firstEnd).trim() : shownText
    TextMetrics { id: whole; text: root.text; font { family: Theme.family; pixelSize: root.size; weight: root.weight } }
}
