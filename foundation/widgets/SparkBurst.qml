pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Foundation

// Stars that fly out of a prize.
UISparkBurst {
    id: root
    property color color: Theme.accent
    property string icon: "star"
    property real size: 64
    spark: Component { Icon { name: root.icon; tint: root.color; size: root.size } }
}
