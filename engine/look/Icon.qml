import QtQuick
import Engine

// An icon by the game's own name for it, in any colour.
ImageElement {
    property string name
    property real size: 72
    source: name ? ":/icons/" + name + ".svg" : ""
    fit: ImageElement.Inside
    width: size
    height: size
}
