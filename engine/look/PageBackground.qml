import QtQuick
import Engine

// A stadium at night, seen from the touchline: the ground that pages stand on.
ImageElement {
    anchors.fill: parent
    source: ":/scenery/stadium.svg"
    smooth: false // It lies still.
    coarse: true
}
