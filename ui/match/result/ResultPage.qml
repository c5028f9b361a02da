pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common
import Screens.Match

ResultPageView {
    id: root
    readonly property bool won: outcome === 0
    readonly property bool lost: outcome === 2
    readonly property bool isShort: height < 3500
    // What the button at the bottom takes of the height.
    readonly property real foot: height - next.y
    readonly property string metal: won ? "gold" : lost ? "slate" : "silver"

    resultPanel: result
    resultHeader: resultLine
    titleText: title
    leagueNameText: league
    leagueLogoImage: badge
    details: scroller
    homeScorersParent: homeGoals
    awayScorersParent: awayGoals
    goalScorerTemplate: Component {
        GoalScorerElement {
            nameText: who
            timeText: when
            width: parent ? parent.width : 0
            height: 74
            NameCaption { id: who; size: 46; weight: Font.Bold; leastScale: 0.7; width: parent.width - 170; height: parent.height; anchors.left: parent.left }
            Caption { id: when; size: 48; weight: Font.Black; color: Theme.gold; height: parent.height; anchors.right: parent.right }
        }
    }
    statistics: numbers
    winCelebration: celebration
    rewardPanel: reward
    rewardHeader: rewardLine
    matchRewardBox: box
    rewardScroll: shelf
    rewardContainer: prizes
    prizeTemplate: Component {
        CurrencyPrizeElement {
            id: prize
            image: art.picture
            amountText: amount
            width: 528
            height: 800
            Glow { radius: 56; spread: 44; drop: 0; strength: 0.5; color: art.currency === "money" ? Theme.pitchLight : Theme.accent }
            PlateElement { anchors.fill: parent; radius: 56; tone: Theme.frame; toneDeep: Theme.frameDeep; rim: 0.5; depth: 14 }
            PrizeArt { id: art; amount: amount.text; width: 430; height: 430; anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 84 } }
            Caption {
                id: amount
                size: Theme.hero
                weight: Font.Black
                leastScale: 0.6
                align: Text.AlignHCenter
                width: parent.width - 60
                anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 56 }
            }
            // It comes down white-hot.
            Flat { anchors.fill: parent; radius: 56; color: Theme.gold; opacity: 0.8 * Math.max(0, prize.scale - 1) }
        }
    }
    continueButton: next
    defaultClubLogoSprite: ":/club/logos/none.svg"
    defaultLeagueLogoSprite: ":/icons/trophy.svg"
    packFallbackSprite: ":/prizes/pack.svg"

    readonly property var paperColors: [Theme.gold, Theme.accentDeep, Theme.light, Theme.danger, Theme.shine]
    component Side: Column { y: 18; width: parent.width / 2 - 110 }
    component Lamp: LightBeam { width: 1100; height: 3300; y: -160; opacity: 0 }
    component Paper: SparkField { anchors.fill: parent; kind: SparkField.Rain; size: 44; speed: 620; life: 7; streaming: celebration.active; colors: root.paperColors }

    PageBackground {
        source: root.won ? ":/scenery/floodlit.svg" : ":/scenery/stadium.svg"
        tint: root.lost ? Theme.textFaint : Theme.light
    }
    RainFall { visible: root.lost; color: Qt.alpha(Theme.textSoft, 0.3); width: parent.width; height: parent.height * 0.5 }
    WinCelebrationAnimator {
        id: celebration
        splash: word
        score: resultLine.score
        matchReward: box
        flash: flash
        rays: rays
        leftBeam: leftBeam
        rightBeam: rightBeam
        opener: confetti
        anchors.fill: parent
        readonly property real heart: reward.active ? box.y + shelf.y + shelf.height / 2 : word.y + word.height / 2

        LightRays {
            id: rays
            width: 3400
            height: width
            color: Theme.ray
            halo: Theme.ray
            turning: 12
            opacity: 0
            anchors.horizontalCenter: parent.horizontalCenter
            y: celebration.heart - height / 2
        }
        // The prizes keep their light.
        LightRays {
            visible: reward.active && box.active
            width: 3400
            height: width
            color: Theme.ray
            halo: Theme.ray
            turning: 7
            opacity: 0.22
            anchors.horizontalCenter: parent.horizontalCenter
            y: celebration.heart - height / 2
        }
        // Lamps hang where the screen has its corners, whatever the reading direction.
        Lamp { id: leftBeam; x: -500 }
        Lamp { id: rightBeam; x: parent.width - 600 }
        SoftLight { id: flash; hot: true; width: 3000; height: 2400; color: Theme.shine; opacity: 0; anchors.horizontalCenter: parent.horizontalCenter; y: celebration.heart - height / 2 }
        // Much paper at first, then single pieces.
        Paper { count: 130; opacity: (celebration.ambientRate - 0.08) / 0.92; visible: opacity > 0 }
        Paper { count: reward.active ? 180 : 18 }
        SparkField {
            id: confetti
            kind: SparkField.Confetti
            count: 150
            size: 46
            speed: 2600
            life: 2.6
            gravity: 900
            colors: root.paperColors
            width: 400
            height: 400
            anchors.horizontalCenter: parent.horizontalCenter
            y: celebration.heart - height / 2
        }
    }

    GroupElement {
        id: result
        anchors.fill: parent
        Row {
            id: heading
            spacing: Theme.gap
            y: root.isShort ? 40 : 76
            anchors.horizontalCenter: parent.horizontalCenter
            ImageElement { id: badge; width: 100; height: 100; fit: ImageElement.Inside; anchors.verticalCenter: parent.verticalCenter }
            Column {
                anchors.verticalCenter: parent.verticalCenter
                Caption { id: league; size: Theme.body; weight: Font.Bold; leastScale: 0.6; width: Math.min(implicitWidth, 1200) }
                Caption { id: title; size: Theme.small; weight: Font.Bold; color: root.won ? Theme.goldLight : Theme.textSoft }
            }
        }
        ResultWord {
            id: word
            text: root.halfTime ? ["جلوییم!", "برابریم", "عقبیم"][root.outcome] : ["بُردیم!", "مساوی", "باختیم"][root.outcome]
            metal: root.won ? (root.halfTime ? "green" : "gold") : root.lost ? "steel" : "silver"
            shine: celebration.shineProgress
            rotation: root.won ? -4 : 0
            most: root.won ? 1500 : 1240
            width: parent.width
            anchors { top: heading.bottom; bottom: resultLine.top; topMargin: 30; bottomMargin: 50 }
        }
        ResultHeader { id: resultLine; metal: root.metal; anchors { bottom: scroller.top; bottomMargin: 8 } }
        // What is cut off fades into the ground.
        Rectangle {
            visible: root.goalLines > 5 && !scroller.atFoot
            z: 1
            width: parent.width
            height: 80
            anchors.bottom: scroller.bottom
            gradient: Gradient {
                GradientStop { position: 0; color: Qt.alpha(Theme.hollow, 0) }
                GradientStop { position: 1; color: Theme.hollow }
            }
        }
        Scroller {
            id: scroller
            width: parent.width
            // Beyond five lines the list is taller than its place.
            height: goals.roomFor(Math.min(root.goalLines, 5)) + sheet.height + 36
            anchors { bottom: parent.bottom; bottomMargin: root.foot + 20 }
            Item {
                width: scroller.width
                height: sheet.y + sheet.height + 36
                Well {
                    id: goals
                    function roomFor(lines: int): real { return lines > 0 ? 36 + lines * 74 + 28 : 0 }
                    visible: root.goalLines > 0
                    height: roomFor(root.goalLines) - 28
                    anchors { left: parent.left; right: parent.right; leftMargin: Theme.margin; rightMargin: Theme.margin }
                    Side { id: homeGoals; anchors { left: parent.left; leftMargin: 40 } }
                    // The same, turned over.
                    Side { id: awayGoals; LayoutMirroring.enabled: false; LayoutMirroring.childrenInherit: true; anchors { left: parent.left; leftMargin: 40 } }
                    Icon { name: "ball"; size: 58; tint: Theme.textSoft; y: 26; anchors.horizontalCenter: parent.horizontalCenter }
                }
                Panel {
                    id: sheet
                    y: goals.roomFor(root.goalLines)
                    height: numbers.height + 32
                    anchors { left: parent.left; right: parent.right; leftMargin: Theme.margin; rightMargin: Theme.margin }
                    StatBoard {
                        id: numbers
                        height: 6 * (root.isShort ? 178 : 222)
                        anchors { left: parent.left; right: parent.right; top: parent.top; topMargin: 12; leftMargin: 36; rightMargin: 36 }
                    }
                }
            }
        }
    }
    GroupElement {
        id: reward
        anchors.fill: parent
        ResultHeader {
            id: rewardLine
            metal: root.metal
            y: box.active ? (root.isShort ? 70 : 160) : (next.y - height) / 2
        }
        GroupElement {
            id: box
            anchors { left: parent.left; right: parent.right; top: rewardLine.bottom; bottom: parent.bottom; bottomMargin: root.foot }
            Caption {
                text: "جایزهٔ بازی"
                size: Theme.hero
                weight: Font.Black
                color: Theme.goldLight
                // What is enlarged grows beyond its own edge.
                anchors { horizontalCenter: parent.horizontalCenter; bottom: shelf.top; bottomMargin: 10 + shelf.height * (shelf.scale - 1) / 2 }
            }
            Scroller {
                id: shelf
                sideways: true
                width: Math.min(parent.width, row.width)
                height: 940
                clips: false // They come down from far above it.
                // Few of them have room to be large.
                scale: prizes.visibleChildren.length < 3 ? 1.3 : 1
                anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.verticalCenter; verticalCenterOffset: 60 }
                Item {
                    id: row
                    width: prizes.width + 2 * Theme.margin
                    height: shelf.height
                    Row { id: prizes; spacing: 40; x: Theme.margin; y: 70 }
                }
            }
        }
    }
    MainButton {
        id: next
        caption: "ادامه"
        height: 190
        size: 80
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.margin; bottomMargin: root.isShort ? 60 : 110 }
    }
}
