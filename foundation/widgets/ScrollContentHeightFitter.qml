import QtQuick
import Engine

// As high as what it holds, up to a limit; from there on it scrolls.
Scroller {
    property real maxHeight: 780
    implicitHeight: Math.min(contentHeight, maxHeight)
    height: implicitHeight
}
