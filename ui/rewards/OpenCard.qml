import QtQuick
import Engine

// The ground under a present that can be taken now: framed in gold, and lit from behind the present.
Item {
    id: root
    property real radius: 56
    // Where the light comes from.
    property point source: Qt.point(width / 2, height / 2)

    Glow { radius: root.radius; color: Theme.gold; strength: 0.55; spread: 50; drop: 0 }
    PlateElement { anchors.fill: parent; radius: root.radius; tone: Theme.gold; toneDeep: Theme.gold }
    PlateElement { anchors { fill: parent; margins: 9 } radius: root.radius - 9; tone: Theme.openTone; toneDeep: Theme.surface }
    Item {
        anchors { fill: parent; margins: 12 }
        clip: true
        LightRays { width: 2100; height: width; count: 16; hollow: 0.1; color: Qt.alpha(Theme.ray, 0.3); x: root.source.x - width / 2 - 12; y: root.source.y - height / 2 - 12 }
    }
}
