import QtQuick
import Engine

// A word of victory, in one of three metals, in steel for what went wrong, or in a club's green.
LetteringElement {
    property string metal: "gold"
    readonly property var colours: Theme.lettering[metal]
    size: 300
    edge: colours[0]
    rim: colours[1]
    shine: colours[2]
    face: colours.slice(3)
}
