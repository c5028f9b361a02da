import QtQuick
import Engine

// Puts something on the list of what is to be paid. Orange while it is the next step, green once it has been taken.
GameButton {
    property bool isNext: true
    property bool isTaken: false
    tone: isTaken ? Theme.pitchLight : isNext ? Theme.accent : Theme.surfaceHigh
    toneDeep: isTaken ? Theme.pitch : isNext ? Theme.accentDeep : Theme.surface
    ink: isNext && !isTaken ? Theme.accentInk : Theme.text
    glows: isNext || isTaken
    size: isTaken ? 78 : Theme.body // Then only a number stands there.
}
