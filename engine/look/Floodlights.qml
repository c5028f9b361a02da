import QtQuick
import Engine

// The stadium with all its lamps on, and rays behind the thing that matters. `lightY`: where its middle is.
PageBackground {
    id: root
    property real lightY: 900
    property color light: Theme.ray
    property real strength: 1
    source: ":/scenery/floodlit.svg"
    HeroLight { width: 3000; anchors.horizontalCenter: parent.horizontalCenter; y: root.lightY - height / 2; color: root.light; strength: root.strength }
}
