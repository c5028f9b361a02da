pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Foundation

// Light that runs along a refilled bar and rises from it. Lay it over the bar; like the bar it grows from the right.
RecoveryBurstEffect {
    id: root
    property color color: Theme.pitchLight
    readonly property real start: width * (1 - to)
    readonly property real length: width * (to - from)

    Flat {
        x: root.start + root.length * (1 - Math.min(root.progress * 3, 1))
        width: root.start + root.length - x
        height: root.height
        radius: height / 2
        // Plain white would be grey over a dark bar while it fades.
        color: Qt.tint(root.color, Qt.alpha(Theme.light, 0.55))
        opacity: root.progress > 0 ? Math.pow(1 - root.progress, 4) : 0
        Glow { radius: parent.radius; color: root.color; spread: 46; drop: 0; strength: 0.9 }
    }
    Repeater {
        model: 12
        Icon {
            required property int index
            readonly property real own: Math.min(Math.max(root.progress * 1.5 - (11 - index) * 0.04, 0), 1)
            name: "sparkles"
            size: 56 + index * 17 % 44
            tint: index % 3 ? root.color : Theme.light
            x: root.start + root.length * (index + 0.5) / 12 - size / 2
            y: root.height / 2 - size / 2 - own * (90 + index * 37 % 90)
            opacity: own > 0 ? Math.sin(own * Math.PI) : 0
            rotation: own * 60
        }
    }
}
