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
    readonly property color hollow: "#0a1424"
    readonly property color frame: "#2b4270"
    readonly property color frameDeep: "#121e35"
    readonly property color row: "#34589a"
    readonly property color rowDeep: "#101c34"
    readonly property color plan: "#1d437a" // what is drawn but not built
    readonly property color planDeep: "#0f2445"
    readonly property color warm: "#6b5330"
    readonly property color warmDeep: "#1c1a22"
    readonly property color chosen: "#1f9a68"
    readonly property color chosenDeep: "#0b2c33"
    readonly property color chosenLight: "#35d694"
    readonly property color greenGround: "#147a52" // the lightest green on which white is easily read
    readonly property color pitch: "#11694a"
    readonly property color pitchDeep: "#0b3d31"
    readonly property color pitchLight: "#27b57a"
    readonly property color accent: "#ffb238"
    readonly property color accentDeep: "#f07b1d"
    readonly property color accentInk: "#2a1500"
    readonly property color danger: "#e5484d"
    readonly property color dangerText: "#ff8a80"
    readonly property color dangerDeep: "#a8262f"
    readonly property color dangerSoft: "#ff9c8f" // for texts on dark
    readonly property color info: "#4aa8ff"
    readonly property color advert: "#2f7bd0"
    readonly property color advertDeep: "#1a539c"
    readonly property color money: "#21a06c"
    readonly property color moneyDeep: "#0c5a3f"
    readonly property color text: "#f4f7fb"
    readonly property color textSoft: "#aebcd2"
    readonly property color textFaint: "#8292b0"
    readonly property color textOnBlue: "#c9d6ea"
    readonly property color light: "#ffffff"
    readonly property color shade: "#000000"
    readonly property color dim: "#c0050a14"

    readonly property color magenta: "#fa0046"
    readonly property color special: "#ff5c90" // magenta that can be read on night blue
    readonly property color medalInk: "#4a1f00"
    readonly property color sealLight: "#4fe0a4"
    readonly property color levelLight: "#5ce1ff"
    readonly property color gold: "#f6c453"
    // What rays are made of: on blue and on green alike it stays gold.
    readonly property color ray: "#ff9f2e"
    readonly property color goldLight: "#ffe08a"
    readonly property color goldDeep: "#8a5a12"
    readonly property color shine: "#fffbe6"
    readonly property color silver: "#cfd9e6"
    readonly property color silverDeep: "#5c6b80"
    readonly property color bronze: "#d99262"
    readonly property color bronzeDeep: "#6e3c22"

    // Ink and shadows on a contract's paper.
    readonly property color paperInk: "#4a3212"
    readonly property color paperBlue: "#1d2f57"
    readonly property color paperFaint: "#6b5330"
    readonly property color paperShade: "#24a08050"
    readonly property color paperAccent: "#d9741a"

    // Presents: their papers, wrapped up, open, and taken.
    readonly property var papers: ({
        green: ["#2bb07a", "#0d5a3f"],
        blue: ["#4593e4", "#1a4a96"],
        red: ["#ee2f5c", "#86092a"],
        violet: ["#9a6bff", "#43258f"]
    })
    readonly property color wrapLight: "#54709f"
    readonly property color wrapDeep: "#24365a"
    readonly property color openTone: "#2f5192"
    readonly property color gained: "#7fe3b4"
    readonly property color gainedTone: "#1b4a4a"
    readonly property color gainedDeep: "#14302f"
    readonly property color clock: "#01f66c"
    readonly property color woodLight: "#7a5230"
    readonly property color woodDeep: "#3a2412"

    // The colours of a word that is a picture: body, rim, the light under its face, then the face from top to bottom.
    readonly property var lettering: ({
        gold: ["#2a1500", "#a84a06", "#fff3c4", "#fff6cf", "#ffd75e", "#ffb238", "#f07b1d"],
        silver: ["#0a1220", "#5c79a6", "#ffffff", "#ffffff", "#dfe8f4", "#b4c5dc", "#6d86ab"],
        bronze: ["#220d04", "#7a3d1c", "#ffe9d8", "#ffeadb", "#f0b48a", "#d98d5c", "#a35a30"],
        steel: ["#0a1220", "#3d5478", "#c9d6ea", "#e6eefa", "#a9bcd8", "#8ba2c4", "#5c79a6"],
        green: ["#04150f", "#0b5a40", "#d9ffe9", "#e2ffef", "#7be8b0", "#3fcf8e", "#138a5c"]
    })

    readonly property string family: "Vazirmatn"
    readonly property int hero: 132
    readonly property int title: 88
    readonly property int heading: 68
    readonly property int body: 54
    readonly property int small: 44
    readonly property int tiny: 42

    readonly property int gap: 24
    readonly property int space: 40
    readonly property int margin: 64
    readonly property int radius: 44
    readonly property int radiusSmall: 26
    readonly property int buttonHeight: 156
    readonly property int touch: 132
}
