import QtQuick
import Engine

// What is left of the current jumps between the two ends of a pulled cable. It lies over ":/heroes/unplugged.svg".
ImageElement {
    id: root
    source: ":/heroes/unplugged-sparks.svg"
    fit: ImageElement.Inside
    SequentialAnimation on opacity {
        running: root.visible
        loops: Animation.Infinite
        PauseAnimation { duration: 2000 }
        PropertyAction { value: 0.1 }
        PauseAnimation { duration: 60 }
        PropertyAction { value: 1 }
        PauseAnimation { duration: 70 }
        PropertyAction { value: 0.2 }
        PauseAnimation { duration: 50 }
        PropertyAction { value: 1 }
    }
}
