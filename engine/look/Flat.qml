import QtQuick
import Engine

// A line or a surface in one colour. It is drawn in whole pixels: on some phones a thin `Rectangle` is lost.
PlateElement {
    property color color: Theme.light
    tone: color
    toneDeep: color
}
