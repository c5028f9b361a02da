pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common
import Screens.Match

// From the outer edge inwards: position, name, what has happened, rating. In the other team's column all of it is turned over.
MatchPlayerElement {
    id: root
    nameText: label
    positionText: post
    ratingText: rating
    ratingHalo: halo
    goalCountText: goals.count
    goalIcon: goals
    assistCountText: assists.count
    assistIcon: assists
    captainBadge: captain
    substituteMark: substitute
    injuryIndicator: injury
    injuryIcon: wound
    cardIndicator: booking
    cardIcon: card
    alertFrame: frame
    minorInjurySprite: ":/icons/injury.svg"
    severeInjurySprite: ":/icons/health.svg"
    yellowCardSprite: ":/squad/card-yellow.svg"
    redCardSprite: ":/squad/card-red.svg"
    width: parent ? parent.width : 850

    // By where he stands. Opponents have positions of their own.
    readonly property color line: post.text === "GK" ? Theme.paperAccent : /^(ST|CF|SS|[LR]WF?$)/.test(post.text) ? Theme.danger : post.text.includes("B") ? Theme.advert : Theme.money
    readonly property color plate: [Theme.danger, Theme.frame, Theme.pitch][ratingBand]

    component Count: GroupElement {
        property alias count: number
        property string symbol
        width: sign.width + number.width + 4
        height: 50
        Caption { id: number; size: Theme.tiny; weight: Font.Bold; anchors { left: sign.right; leftMargin: 4; verticalCenter: parent.verticalCenter } }
        Icon { id: sign; name: parent.symbol; size: 42; anchors { left: parent.left; verticalCenter: parent.verticalCenter } }
    }

    GroupElement {
        id: frame
        anchors { fill: parent; margins: 4 }
        Flat { anchors.fill: parent; radius: 20; color: Qt.alpha(Theme.danger, 0.16); edge: 4; edgeTone: Theme.danger }
    }
    Item {
        id: chip
        width: 82
        height: 50
        opacity: frame.active ? 0.6 : 1
        anchors { left: parent.left; leftMargin: 22; verticalCenter: parent.verticalCenter }
        PlateElement { anchors.fill: parent; radius: 12; tone: Qt.lighter(root.line, 1.2); toneDeep: root.line; rim: 0.3 }
        Caption { id: post; size: 34; weight: Font.Black; width: parent.width - 8; align: Text.AlignHCenter; leastScale: 0.6; anchors.centerIn: parent }
    }
    NameCaption {
        id: label
        size: Theme.small
        weight: Font.Bold
        leastScale: 0.72
        color: frame.active ? Theme.textFaint : Theme.text
        room: root.width - 280 - (marks.width > 0 ? marks.width + 16 : 0)
        width: Math.min(implicitWidth, room)
        anchors { left: chip.right; leftMargin: 22; verticalCenter: parent.verticalCenter }
    }
    Row {
        id: marks
        spacing: 10
        height: 50
        anchors { left: label.right; leftMargin: 16; verticalCenter: parent.verticalCenter }
        GroupElement {
            id: captain
            width: 46
            height: 50
            Flat { width: 46; height: 46; radius: 10; color: Theme.gold; anchors.verticalCenter: parent.verticalCenter }
            Caption { text: "C"; size: 34; weight: Font.Black; color: Theme.accentInk; anchors.centerIn: parent }
        }
        GroupElement { id: substitute; width: 46; height: 50; Icon { name: "swap"; size: 46; tint: Theme.pitchLight; anchors.centerIn: parent } }
        GroupElement { id: booking; width: 36; height: 50; ImageElement { id: card; width: 52; height: 52; fit: ImageElement.Inside; anchors.centerIn: parent } }
        GroupElement {
            id: injury
            width: 46
            height: 50
            ImageElement { id: wound; width: 46; height: 46; fit: ImageElement.Inside; tint: source.includes("health") ? Theme.danger : Theme.accent; anchors.centerIn: parent }
        }
        Count { id: goals; symbol: "ball" }
        Count { id: assists; symbol: "boot" }
    }
    Item {
        width: 104
        height: Math.min(84, root.height - 8)
        anchors { right: parent.right; rightMargin: 20; verticalCenter: parent.verticalCenter }
        Item {
            id: halo
            anchors.fill: parent
            opacity: 0
            visible: opacity > 0
            Glow { radius: 22; color: root.changeColor; strength: 0.9; spread: 18; drop: 0 }
        }
        PlateElement { anchors.fill: parent; radius: 20; tone: Qt.lighter(root.plate, 1.12); toneDeep: Qt.darker(root.plate, 1.2); rim: 0.25 }
        Caption { id: rating; size: 56; weight: Font.Black; align: Text.AlignHCenter; width: parent.width; anchors.centerIn: parent }
    }
}
