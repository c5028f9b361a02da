pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common
import Screens.Cards

// His record as a scoreboard: what he is there for leads.
PlayerCardDetailStatsTabView {
    id: root
    outfieldGroup: outfield
    matchesPlayedText: matches.number
    goalsText: goals.number
    assistsText: assists.number
    shotsOnTargetText: shots.number
    manOfTheMatchText: stars.number
    goalkeeperGroup: keeper
    savesText: saves.number
    goalkeeperManOfTheMatchText: keeperStars.number
    goalkeeperMatchesPlayedText: keeperMatches.number
    ageText: age
    positionTemplate: Component { PositionIcon { height: 90 } }
    positionsContainer: places
    captainIndicator: wearing
    selectCaptain: choosing
    captainButton: choose
    onArmbandGiven: hand.restart()

    component Tile: Panel {
        id: tile
        property string caption
        property string symbol
        property color light: Theme.info
        readonly property alias number: figure
        width: 462
        height: 338
        Icon { name: tile.symbol; size: 92; tint: tile.light; anchors { right: parent.right; rightMargin: 34; top: parent.top; topMargin: 34 } }
        Column {
            anchors { left: parent.left; leftMargin: 40; bottom: parent.bottom; bottomMargin: 28 }
            Caption { id: figure; size: 140; weight: Font.Black; height: 168; width: Math.min(implicitWidth, tile.width - 170); leastScale: 0.5; anchors.left: parent.left }
            Caption { text: tile.caption; size: Theme.small; weight: Font.Bold; color: Theme.textOnBlue; width: Math.min(implicitWidth, tile.width - 70); leastScale: 0.7; anchors.left: parent.left }
        }
    }
    component GoldenTile: Tile { tone: Qt.darker(Theme.goldDeep, 1.2); toneDeep: Theme.warmDeep; symbol: "medal"; light: Theme.gold; caption: "ستارهٔ زمین" }
    // What he is there for. Its sign is a huge pale mark.
    component Leader: Panel {
        id: leader
        property string caption
        property string symbol
        readonly property alias number: figure
        width: 700
        height: 700
        tone: Theme.pitch
        toneDeep: Theme.pitchDeep
        Item {
            clip: true
            anchors { fill: parent; margins: 6 }
            Icon { name: leader.symbol; size: 560; tint: Theme.light; opacity: 0.12; anchors { right: parent.right; rightMargin: -110; bottom: parent.bottom; bottomMargin: -90 } }
        }
        Caption {
            id: figure
            size: 320
            weight: Font.Black
            width: Math.min(implicitWidth, leader.width - 100)
            leastScale: 0.5
            anchors { left: parent.left; leftMargin: 56; verticalCenter: parent.verticalCenter; verticalCenterOffset: -40 }
        }
        Caption { text: leader.caption; size: Theme.title; weight: Font.Black; anchors { left: parent.left; leftMargin: 56; bottom: parent.bottom; bottomMargin: 56 } }
    }

    Column {
        spacing: Theme.space
        anchors.horizontalCenter: parent.horizontalCenter
        GroupElement {
            id: outfield
            width: 1672
            height: 700
            Leader { id: goals; caption: "گل"; symbol: "ball"; anchors.left: parent.left }
            Grid {
                columns: 2
                spacing: Theme.gap
                anchors.right: parent.right
                Tile { id: matches; caption: "بازی برای تو"; symbol: "kit" }
                Tile { id: assists; caption: "پاس گل"; symbol: "boot"; light: Theme.pitchLight }
                Tile { id: shots; caption: "شوت در چارچوب"; symbol: "target"; light: Theme.dangerText }
                GoldenTile { id: stars }
            }
        }
        GroupElement {
            id: keeper
            width: 1672
            height: 700
            Leader { id: saves; caption: "مهار"; symbol: "keeper"; width: 960; anchors.left: parent.left }
            Column {
                spacing: Theme.gap
                anchors.right: parent.right
                Tile { id: keeperMatches; caption: "بازی برای تو"; symbol: "kit"; width: 688 }
                GoldenTile { id: keeperStars; width: 688 }
            }
        }
        Item {
            width: 1672
            height: 200
            Flat { anchors.fill: parent; radius: Theme.radius; color: Theme.surfaceLow; edge: 3; edgeTone: Qt.alpha(Theme.light, 0.08) }
            Row {
                spacing: 36
                anchors { left: parent.left; leftMargin: 52; verticalCenter: parent.verticalCenter }
                Caption { text: "پست‌های او"; size: Theme.small; color: Theme.textSoft; anchors.verticalCenter: parent.verticalCenter }
                Row { id: places; spacing: 28 }
            }
            Row {
                spacing: 20
                anchors { right: parent.right; rightMargin: 52; verticalCenter: parent.verticalCenter }
                Caption { text: age.text === "-" ? "سن" : ""; visible: text !== ""; size: Theme.small; color: Theme.textSoft; anchors.verticalCenter: parent.verticalCenter }
                Caption { id: age; size: Theme.title; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
                Caption { text: "ساله"; visible: age.text !== "-"; size: Theme.small; color: Theme.textSoft; anchors.verticalCenter: parent.verticalCenter }
            }
        }
        Item {
            width: 1672
            height: 330
            Glow { visible: wearing.active; radius: Theme.radius; color: Theme.gold; strength: 0.5; spread: 40; drop: 0 }
            Panel { anchors.fill: parent; raised: !wearing.active; tone: wearing.active ? Theme.goldDeep : Theme.surfaceHigh; toneDeep: wearing.active ? Theme.warmDeep : Theme.surface }
            ImageElement {
                id: armband
                source: ":/heroes/armband.svg"
                width: 330
                height: 225
                anchors { left: parent.left; leftMargin: 52; verticalCenter: parent.verticalCenter }
                transform: Translate { id: drop }
            }
            GroupElement {
                id: wearing
                anchors { left: armband.right; leftMargin: 52; right: parent.right; top: parent.top; bottom: parent.bottom }
                Column {
                    anchors { left: parent.left; verticalCenter: parent.verticalCenter }
                    Caption { text: "کاپیتان تیم تو"; size: Theme.title; weight: Font.Black; anchors.left: parent.left }
                    Caption { text: "پیشاپیش بقیه وارد زمین می‌شود"; size: Theme.small; weight: Font.Bold; color: Theme.gold; anchors.left: parent.left }
                }
            }
            GroupElement {
                id: choosing
                anchors { left: armband.right; leftMargin: 52; right: parent.right; top: parent.top; bottom: parent.bottom }
                Column {
                    anchors { left: parent.left; verticalCenter: parent.verticalCenter }
                    Caption { text: "بازوبند کاپیتانی"; size: Theme.heading; weight: Font.Black; anchors.left: parent.left }
                    Caption {
                        text: choose.interactable ? "به او می‌آید!" : root.starts ? "در صفحهٔ ترکیب تیم به او بده" : "اول باید در ترکیب اصلی باشد"
                        size: Theme.small
                        color: Theme.textSoft
                        anchors.left: parent.left
                    }
                }
                PrimaryButton { id: choose; caption: "کاپیتانش کن"; width: 540; height: 168; anchors { right: parent.right; rightMargin: 48; verticalCenter: parent.verticalCenter } }
            }
        }
    }
    ParallelAnimation {
        id: hand
        NumberAnimation { target: drop; property: "y"; from: -120; to: 0; duration: 400; easing.type: Easing.OutBack }
        SequentialAnimation {
            NumberAnimation { target: armband; property: "rotation"; from: 0; to: 8; duration: 200; easing.type: Easing.OutQuad }
            NumberAnimation { target: armband; property: "rotation"; to: 0; duration: 200; easing.type: Easing.OutBack }
        }
    }
}
