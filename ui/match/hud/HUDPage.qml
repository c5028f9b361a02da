pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Foundation
import Screens.Match

// A floodlit evening: crowd, light board, pitch, a sheet with both elevens, and the foot for the thumb. The pitch is the one
// bright thing.
HUDPageView {
    id: root
    homeTeam: score.home
    awayTeam: score.away
    clockText: clock
    legsText: half
    eventText: commentary
    pitchPlace: pitch
    playerTemplate: Component { PlayerRow { height: root.rowHeight } }
    homePlayersParent: homeEleven.rows
    awayPlayersParent: awayEleven.rows
    statBoard: numbers
    managePlayersButton: manage
    defaultClubLogoSprite: ":/club/logos/none.svg"
    tabBar: TabBar {
        playersButton: playersTab
        statsButton: statsTab
        playersPanel: players
        statsPanel: statistics
        style: TabSwitcherStyle {
            activeLabelColor: Theme.text
            inactiveLabelColor: Theme.textFaint
            TabSwitcherEntry { activeBackground: playersTab.light; label: playersTab.label }
            TabSwitcherEntry { activeBackground: statsTab.light; label: statsTab.label }
        }
    }
    bottomBar: BottomBar { inPlayRoot: controls; resultRoot: ending; resultTitle: endTitle; continueButton: goOn }
    skipProgress: SkipProgress { id: skipping; skipButton: skip; progressRoot: assistant }
    speedPopup: SpeedPopup {
        id: speeds
        openButton: speed
        popupRoot: bubble
        normalButton: normal
        doubleButton: twice
        quadButton: fourfold
        label: speedLabel
    }
    goalOverlay: goal.overlay
    celebration: party

    readonly property real boardY: 438
    readonly property real pitchY: boardY + 122
    readonly property real sheetY: pitchY + 1217 - 26
    readonly property real footHeight: 268
    readonly property real panelY: 192
    readonly property real rowHeight: Math.max(88, (height - sheetY - panelY - footHeight - 16) / 11)

    component Tab: ButtonElement {
        id: tab
        property alias light: lit
        property alias label: words
        property string caption
        property string symbol
        width: parent.width / 2
        height: parent.height
        GroupElement {
            id: lit
            anchors { fill: parent; margins: 12 }
            PlateElement { anchors.fill: parent; radius: 28; tone: Theme.pitchLight; toneDeep: Theme.pitch; rim: 0.35 }
        }
        Row {
            anchors.centerIn: parent
            spacing: 20
            Icon { name: tab.symbol; size: 60; tint: words.color; anchors.verticalCenter: parent.verticalCenter }
            Caption { id: words; text: tab.caption; size: Theme.body; anchors.verticalCenter: parent.verticalCenter }
        }
    }
    // A team's rows lie in a hollow that its colour shines into.
    component Eleven: Item {
        id: eleven
        property color tone
        property bool isTurned: false
        property alias rows: column
        width: (parent.width - 20) / 2
        height: parent.height
        Flat { anchors.fill: parent; radius: 26; color: Theme.surfaceLow }
        Rectangle {
            width: parent.width
            height: 260
            radius: 26
            opacity: 0.34
            gradient: Gradient {
                GradientStop { position: 0; color: eleven.tone }
                GradientStop { position: 1; color: Qt.alpha(eleven.tone, 0) }
            }
        }
        Flat { width: parent.width - 44; height: 5; radius: 2; color: eleven.tone; anchors.horizontalCenter: parent.horizontalCenter }
        Repeater {
            model: 10
            Flat { required property int index; width: eleven.width - 60; height: 2; x: 30; y: 6 + (index + 1) * root.rowHeight; opacity: 0.05 }
        }
        Column { id: column; y: 6; width: parent.width; LayoutMirroring.enabled: !eleven.isTurned; LayoutMirroring.childrenInherit: true }
    }
    component ClubOnBoard: Caption {
        size: Theme.body
        weight: Font.Black
        color: Theme.shine
        leastScale: 0.6
        align: Text.AlignHCenter
        width: parent.width / 2 - 110
        anchors { verticalCenter: parent.verticalCenter; verticalCenterOffset: 2 }
    }
    // So many arrows as the match is faster.
    component Pace: Row {
        id: pace
        property int count: 1
        property color tone: Theme.text
        property real size: 42
        spacing: -size * 0.3
        Repeater {
            model: pace.count
            Icon { name: "play"; rotation: 180; size: pace.size; tint: pace.tone }
        }
    }
    component Speed: GameButton {
        id: option
        property int times
        property string name
        property color tint: Theme.text
        readonly property bool chosen: speeds.speed === times
        width: 390
        height: 196
        depth: chosen ? 0 : 10
        tone: chosen ? Theme.surfaceLow : Theme.surfaceHigh
        toneDeep: chosen ? Theme.night : Theme.surface
        Flat { visible: option.chosen; anchors.fill: parent; radius: option.radius; color: "transparent"; edge: 6; edgeTone: option.tint }
        Column {
            anchors.centerIn: parent
            spacing: 8
            Pace { count: option.times; tone: option.tint; size: 50; anchors.horizontalCenter: parent.horizontalCenter }
            Caption { objectName: "speed"; text: option.name; size: Theme.body; weight: Font.Bold; color: option.tint; anchors.horizontalCenter: parent.horizontalCenter }
        }
    }

    PageBackground { source: ":/scenery/floodlit.svg"; hidden: Qt.rect(0, 0.16, 1, 0.84) }

    // The pitch lies under the light board and under the sheet.
    Rectangle { y: root.pitchY; width: parent.width; height: root.sheetY - y + 60; color: Theme.pitchDeep }
    Item { id: pitch; y: root.pitchY; width: 1800; height: 1217 }

    ScoreLine {
        id: score
        y: 70
        golden: party.celebrated
        Row {
            spacing: 22
            anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 18 }
            Caption { id: half; size: Theme.small; color: Theme.textSoft; anchors.verticalCenter: parent.verticalCenter }
            Flat { width: 3; height: 44; opacity: 0.2; anchors.verticalCenter: parent.verticalCenter }
            Caption { id: clock; size: Theme.heading; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
        }
    }
    Item {
        y: root.boardY
        width: parent.width
        height: 122
        ImageElement { source: ":/matchday/board.svg"; anchors.fill: parent; smooth: false }
        Rectangle {
            width: parent.width
            height: 5
            gradient: Gradient {
                orientation: Gradient.Horizontal
                GradientStop { position: 0; color: root.awayColor }
                GradientStop { position: 0.42; color: Qt.alpha(root.awayColor, 0.3) }
                GradientStop { position: 0.5; color: Theme.gold }
                GradientStop { position: 0.58; color: Qt.alpha(root.homeColor, 0.3) }
                GradientStop { position: 1; color: root.homeColor }
            }
        }
        // Before there is anything to tell it names both clubs.
        Item {
            anchors.fill: parent
            opacity: commentary.text === "" && !assistant.active ? 1 : 0
            Behavior on opacity { NumberAnimation { duration: 200 } }
            ClubOnBoard { text: score.homeName.text; anchors { left: parent.left; leftMargin: 50 } }
            Icon { name: "ball"; size: 56; tint: Theme.gold; anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.verticalCenter; verticalCenterOffset: 2 } }
            ClubOnBoard { text: score.awayName.text; anchors { right: parent.right; rightMargin: 50 } }
        }
        Caption {
            id: commentary
            size: Theme.body
            weight: Font.Bold
            color: root.tellsOfGoal ? Theme.gold : Theme.shine
            align: Text.AlignHCenter
            leastScale: 0.6
            width: parent.width - 80
            anchors { centerIn: parent; verticalCenterOffset: 2 }
        }
    }

    Item {
        id: sheet
        y: root.sheetY
        width: parent.width
        height: parent.height - y
        PlateElement { anchors { fill: parent; bottomMargin: -60 } radius: 50; tone: Theme.surfaceHigh; toneDeep: Theme.night; rim: 0.3 }
        Item {
            height: 140
            anchors { left: parent.left; right: parent.right; top: parent.top; leftMargin: 40; rightMargin: 40; topMargin: 26 }
            Flat { anchors.fill: parent; radius: 36; color: Theme.surfaceLow }
            Row {
                anchors.fill: parent
                Tab { id: playersTab; caption: "بازیکنان"; symbol: "people" }
                Tab { id: statsTab; caption: "آمار"; symbol: "chart" }
            }
        }
        GroupElement {
            id: players
            anchors { left: parent.left; right: parent.right; top: parent.top; bottom: parent.bottom; leftMargin: 40; rightMargin: 40; topMargin: root.panelY; bottomMargin: root.footHeight }
            Eleven { id: homeEleven; tone: root.homeColor; anchors.left: parent.left }
            // Turned over, so that both columns of ratings meet in the middle.
            Eleven { id: awayEleven; tone: root.awayColor; anchors.right: parent.right; isTurned: true }
        }
        GroupElement {
            id: statistics
            anchors { left: parent.left; right: parent.right; top: parent.top; bottom: parent.bottom; leftMargin: 40; rightMargin: 40; topMargin: root.panelY; bottomMargin: root.footHeight }
            StatBoard { id: numbers; anchors.fill: parent }
        }
    }

    Item {
        id: foot
        width: parent.width
        height: root.footHeight
        anchors.bottom: parent.bottom
        PlateElement { anchors.fill: parent; tone: Theme.surface; toneDeep: Theme.surfaceLow; rim: 0.2 }
        GroupElement {
            id: controls
            anchors { fill: parent; leftMargin: 40; rightMargin: 40 }
            PrimaryButton { id: manage; width: 620; height: 156; caption: "تعویض"; icon: "swap"; anchors { left: parent.left; top: parent.top; topMargin: 42 } }
            GameButton {
                id: speed
                width: 528
                height: 156
                anchors { left: manage.right; leftMargin: 24; top: manage.top }
                Row {
                    spacing: 20
                    anchors.centerIn: parent
                    Pace { count: speeds.speed; tone: speedLabel.color; anchors.verticalCenter: parent.verticalCenter }
                    Caption { id: speedLabel; objectName: "speed"; size: Theme.body; weight: Font.Bold; anchors.verticalCenter: parent.verticalCenter }
                }
            }
            GameButton { id: skip; height: 156; anchors { left: speed.right; right: parent.right; leftMargin: 24; top: manage.top }
                Row {
                    spacing: 20
                    anchors.centerIn: parent
                    Icon { name: "forward"; rotation: 180; size: 64; anchors.verticalCenter: parent.verticalCenter }
                    Caption { text: "تا نتیجه"; size: Theme.body; weight: Font.Bold; anchors.verticalCenter: parent.verticalCenter }
                }
            }
            Item {
                id: bubble
                width: 1240
                height: 236
                transformOrigin: Item.Bottom
                anchors { horizontalCenter: speed.horizontalCenter; bottom: speed.top; bottomMargin: 44 }
                Rectangle {
                    width: 56
                    height: 56
                    rotation: 45
                    color: Theme.surfaceHigh
                    anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.bottom; verticalCenterOffset: -8 }
                }
                Panel { anchors.fill: parent; radius: 50; toneDeep: Theme.surfaceHigh }
                Row {
                    spacing: 10
                    anchors.centerIn: parent
                    Speed { id: normal; times: 1; name: "عادی" }
                    Speed { id: twice; times: 2; name: "دو برابر"; tint: Theme.gained }
                    Speed { id: fourfold; times: 4; name: "چهار برابر"; tint: Theme.gold }
                }
            }
        }
        GroupElement {
            id: ending
            anchors { fill: parent; leftMargin: 40; rightMargin: 40 }
            Caption {
                id: endTitle
                size: Theme.heading
                weight: Font.Black
                leastScale: 0.7
                width: parent.width - 1020
                anchors { left: parent.left; leftMargin: 20; verticalCenter: goOn.verticalCenter }
            }
            PrimaryButton { id: goOn; width: 980; height: 156; caption: "ادامه"; anchors { right: parent.right; top: parent.top; topMargin: 42 } }
        }
    }

    SkipStage { id: assistant; anchors.fill: parent; value: skipping.value; boardY: root.boardY; sheetY: root.sheetY; footHeight: root.footHeight }
    GoalStage { id: goal; anchors.fill: parent; headerHeight: root.boardY; glow: party.glow; shine: party.shine }
    GoalCelebrationAnimator {
        id: party
        flash: goal.flash
        shockwave: goal.shockwave
        homeScore: score.homeDigits
        awayScore: score.awayDigits
        sparks: goal.sparks
        embers: goal.embers
        tickerTape: goal.tickerTape
        darkness: goal.darkness
        popupRoot: goal.popupRoot
        cardRoot: goal.cardRoot
        messageRoot: goal.messageRoot
        rays: goal.rays
        leftBeam: goal.leftBeam
        rightBeam: goal.rightBeam
        goldPalette: GoalCelebrationPalette { glow: Theme.gold; light: Theme.goldLight; deep: Theme.accentDeep }
        silverPalette: GoalCelebrationPalette { glow: Theme.silver; light: Theme.light; deep: Theme.silverDeep }
        bronzePalette: GoalCelebrationPalette { glow: Theme.bronze; light: Theme.lettering.bronze[3]; deep: Theme.bronzeDeep }
        fallbackPalette: GoalCelebrationPalette { glow: Theme.accent; light: Theme.gold; deep: Theme.accentDeep }
    }
}
