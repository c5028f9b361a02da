import QtQuick
import Engine

// The first rows of the crowd, between us and the show. Their edges catch its light.
ImageElement {
    property color light: Theme.gold
    source: ":/scenery/fans.svg"
    tint: light
    width: parent ? parent.width : 1800
    height: width * 760 / 1800
}
