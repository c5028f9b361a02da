pragma ComponentBehavior: Bound
import QtQuick
import Simulation

MatchFieldItem {
    id: field
    pitch: view
    PitchElement { id: view; anchors.fill: parent }
    Repeater {
        model: field.visualizeZones ? 25 : 0
        FieldZoneViewer {
            required property int index
            zone: field.ZoneOnScreen(index)
            name: field.ZoneName(index)
        }
    }
}
