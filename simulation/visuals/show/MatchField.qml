import QtQuick
import Engine
import Simulation

MatchFieldItem {
    pitch: view
    PitchElement { id: view; anchors.fill: parent }
}
