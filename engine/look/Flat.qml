import QtQuick
import Engine

// A surface or a line in one colour. It is drawn in whole pixels: on some phones a thin `Rectangle` is lost, and without a
// graphics card a round one is torn.
PlateElement {
    property color color: Theme.light
    tone: color
    toneDeep: color
}
