pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common
import Screens.Cards

// The man stands in the floodlights before his own frame, and nothing else is that big. On short phones the stage gives way, and
// he with it.
Item {
    id: root
    readonly property alias frame: banner
    readonly property alias bannerTarget: card
    readonly property alias photo: player
    readonly property alias nameText: title
    readonly property alias ratingText: rating
    readonly property alias flag: nation.picture
    readonly property alias clubLogo: club.picture
    readonly property alias leagueLogo: league.picture
    readonly property alias positions: chips
    readonly property alias warning: misplaced
    readonly property alias warningText: place
    readonly property alias penaltyText: penalty
    readonly property alias sparks: confetti
    readonly property Component positionChip: Component { PositionIcon { height: 100 } }
    // Taller than this, his frame would reach his rating.
    readonly property real manScale: Math.min(1.03, 1 + (height - 1830) * 0.0006)
    // Where there is little room, his name would stand in his face. Where there is much, he stands in the middle of it.
    readonly property real rise: Math.max(0, 1 - manScale) * 130 + Math.max(0, height - 1880) * 0.3
    // The warning takes the name's place, which then needs his.
    readonly property real manBottom: rise + (misplaced.active ? Math.max(0, 1 - manScale) * 110 : 0)
    readonly property bool isBlocked: punished.active
    property bool isBanned: false
    property bool dimmed: false

    /// He comes up from below.
    function enter() { coming.restart() }
    function celebrate() { flash.restart() }

    component Emblem: Item {
        readonly property alias picture: sign
        width: 156
        height: 156
        Flat { anchors.fill: parent; radius: 78; color: Qt.alpha(Theme.night, 0.72); edge: 3; edgeTone: Qt.alpha(Theme.light, 0.14) }
        ImageElement { id: sign; fit: ImageElement.Inside; width: 100; height: 100; anchors.centerIn: parent }
    }

    SoftLight {
        width: 1900
        height: 1900
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: card.verticalCenter }
        color: root.isBlocked ? Qt.alpha(Theme.danger, 0.5) : Qt.alpha(Theme.goldLight, 0.42)
    }
    LightRays { id: rays; width: 2900; height: 2900; anchors.centerIn: card; color: Qt.alpha(Theme.goldLight, 0.42); opacity: 0; visible: opacity > 0 }
    SparkField {
        id: confetti
        kind: SparkField.Confetti
        count: 160
        size: 52
        speed: 2200
        life: 1.9
        gravity: 620
        hollow: 330
        colors: [Theme.gold, Theme.pitchLight, Theme.info, Theme.shine]
        anchors.fill: card
    }
    Item {
        id: card
        width: 1070 * root.manScale
        height: width * 600 / 420
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 101 * root.manScale + root.manBottom }
        ImageElement { id: back; anchors.fill: parent }
        ImageElement { id: metal; anchors.fill: parent }
        GroupElement { id: punished; active: false; anchors.fill: parent; LatePicture { picture: ":/cards/punished.svg"; anchors.fill: parent } }
        ImageElement { id: rim; anchors.fill: parent }
        BannerAssetView { id: banner; size: BannerAssetView.Large; bannerImage: metal; gemOutlineImage: rim; shadowImage: back; severeInjuryIndicators: [punished] }
    }
    Item {
        id: man
        width: 927 * root.manScale
        height: width * 1.5
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 160 * root.manScale + root.manBottom }
        transform: Translate { id: lift }
        ImageElement {
            source: ":/career/shade.svg"
            width: parent.width * 1.02
            height: width
            anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.verticalCenter; verticalCenterOffset: -parent.height * 0.05 }
        }
        ImageElement { id: player; fit: ImageElement.Inside; anchors.fill: parent }
    }
    Rectangle {
        height: 470 * root.manScale + 2.6 * root.rise
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        gradient: Gradient {
            GradientStop { position: 0; color: Qt.alpha(Theme.night, 0) }
            GradientStop { position: 0.32; color: Qt.alpha(Theme.night, 0.42) }
            GradientStop { position: 0.64; color: Qt.alpha(Theme.night, 0.97) }
            GradientStop { position: 1; color: Theme.night }
        }
    }
    Rectangle { anchors.fill: parent; color: Theme.night; opacity: root.dimmed ? 0.5 : 0; visible: opacity > 0; Behavior on opacity { NumberAnimation { duration: 250 } } }
    Item {
        visible: root.isBlocked
        width: 210
        height: 210
        anchors { horizontalCenter: card.right; horizontalCenterOffset: LayoutMirroring.enabled ? 20 : -20; verticalCenter: card.top; verticalCenterOffset: 150 * root.manScale }
        Glow { radius: 105; color: Theme.danger; strength: 0.6; spread: 40; drop: 0 }
        Flat { anchors.fill: parent; radius: 105; color: Theme.danger; edge: 8; edgeTone: Theme.light }
        ImageElement { source: root.isBanned ? ":/squad/card-red.svg" : ":/icons/injury.svg"; fit: ImageElement.Inside; width: 130; height: 130; anchors.centerIn: parent }
    }

    Column {
        // Its number's upper edge is what the eye aligns.
        anchors { left: parent.left; leftMargin: Theme.margin; top: parent.top; topMargin: 130 + root.height * 0.153 }
        Caption { id: rating; size: 230; weight: Font.Black; height: 330; anchors.left: parent.left }
        Column { id: chips; spacing: 16; anchors.left: parent.left }
    }
    Column {
        spacing: 42
        anchors { right: parent.right; rightMargin: 70; top: parent.top; topMargin: Math.max(230, 502 + (root.height - 1830) * 0.374) }
        Emblem { id: nation }
        Emblem { id: club }
        Emblem { id: league }
    }
    NameCaption {
        id: title
        size: 150 * Math.min(1, root.manScale + 0.2)
        weight: Font.Black
        leastScale: 0.6
        align: Text.AlignHCenter
        width: 1672
        height: 234
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: misplaced.active ? 122 : 46 }
    }
    GroupElement {
        id: misplaced
        width: line.width
        height: 80
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 40 }
        Row {
            id: line
            spacing: 24
            anchors.verticalCenter: parent.verticalCenter
            Icon { name: "warning"; size: 62; tint: Theme.dangerSoft; anchors.verticalCenter: parent.verticalCenter }
            Caption { id: place; size: 48; weight: Font.Bold; color: Theme.dangerSoft; anchors.verticalCenter: parent.verticalCenter }
            Caption { id: penalty; size: 48; weight: Font.Bold; anchors.verticalCenter: parent.verticalCenter }
        }
    }
    NumberAnimation { id: coming; target: lift; property: "y"; from: 60; to: 0; duration: 350; easing.type: Easing.OutBack }
    SequentialAnimation {
        id: flash
        NumberAnimation { target: rays; property: "opacity"; from: 0; to: 1; duration: 120 }
        NumberAnimation { target: rays; property: "opacity"; to: 0; duration: 1100; easing.type: Easing.InQuad }
    }
}
