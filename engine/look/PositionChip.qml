import QtQuick
import Engine

// Where a player plays: GK, CB, ST and so on, coloured by the line he stands in.
ImageElement {
    property string position: "ST"
    property real size: Theme.tiny
    source: ":/cards/position-" + position + ".svg"
    implicitHeight: size * 1.5
    implicitWidth: implicitHeight * 90 / 56
    width: implicitWidth
    height: implicitHeight
}
