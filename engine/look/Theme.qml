pragma Singleton
import QtQuick

// Every colour, size and distance of the game, in units of the 1800 wide canvas. Night blues and pitch greens carry the
// picture, one warm accent says where to tap, and depth comes from light.
QtObject {
    readonly property color night: "#0a1220"
    readonly property color nightSoft: "#121d31"
    readonly property color surface: "#1a2840"
    readonly property color surfaceHigh: "#24365a"
    readonly property color surfaceLow: "#0f1929"
    readonly property color pitch: "#11694a"
    readonly property color pitchDeep: "#0b3d31"
    readonly property color pitchLight: "#27b57a"
    readonly property color accent: "#ffb238"
    readonly property color accentDeep: "#f07b1d"
    readonly property color accentInk: "#2a1500"
    readonly property color danger: "#e5484d"
    readonly property color dangerDeep: "#a8262f"
    readonly property color dangerSoft: "#ff9c8f" // for texts on dark
    readonly property color info: "#4aa8ff"
    readonly property color text: "#f4f7fb"
    readonly property color textSoft: "#aebcd2"
    readonly property color textFaint: "#8292b0"
    readonly property color light: "#ffffff"
    readonly property color shade: "#000000"
    readonly property color dim: "#c0050a14"

    readonly property color magenta: "#fa0046"
    readonly property color gold: "#f6c453"
    readonly property color goldDeep: "#8a5a12"
    readonly property color silver: "#cfd9e6"
    readonly property color silverDeep: "#5c6b80"
    readonly property color bronze: "#d99262"
    readonly property color bronzeDeep: "#6e3c22"

    readonly property string family: "Vazirmatn"
    readonly property int hero: 132
    readonly property int title: 88
    readonly property int heading: 68
    readonly property int body: 54
    readonly property int small: 44
    readonly property int tiny: 36

    readonly property int gap: 24
    readonly property int space: 40
    readonly property int margin: 64
    readonly property int radius: 44
    readonly property int radiusSmall: 26
    readonly property int buttonHeight: 156
    readonly property int touch: 132
}
