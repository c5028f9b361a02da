import QtQuick
import Engine
import Foundation
import Screens.Common
import Screens.Prematch

NextMatchPageView {
    id: root
    matchContent: match
    squadTabPlace: squad
    healthCountTxt: health.count
    healthPillButton: health.button
    moneyPillButton: money.button
    staminaPill: stamina
    staminaCountTxt: stamina.count
    staminaPillButton: stamina.button
    moneyCountTxt: money.count
    energyPill: energy
    energyCountTxt: energy.count
    energyPillButton: energy.button
    energyTimerRoot: timer
    energyTimerTxt: timerText
    leagueLogoImg: leagueLogo
    leagueNameTxt: leagueName
    homePanel: home
    awayPanel: away
    drawer: quickFixes
    issueContainer: issueRows
    issueTemplate: Component { IssueRow {} }
    playerScroll: playerScroller
    retry: again
    playerContainer: playerRows
    playerTemplate: Component { StarterRow {} }
    readinessBar: gauge
    startButton: start
    backButton: back
    teamManagementButton: teamTab.button
    startTabButton: matchTab.button
    footerTabs: strip
    energyValueColor: Theme.pitchLight
    leagueFallbackSprite: ":/icons/trophy.svg"
    animator: NextMatchPageAnimator {
        title: title
        leagueLogo: leagueLogo
        homePanel: home
        awayPanel: away
        vsImage: versus
        startButton: start
        footer: footer
        startGlow: startLight
    }

    readonly property bool isShort: height < 3500
    readonly property real clubsHeight: isShort ? 980 : 1334

    component Pill: GroupElement {
        id: pill
        property alias count: number
        property alias button: tap
        property string currency
        property color tone: Theme.textFaint
        height: 112
        Flat { anchors.fill: parent; radius: height / 2; color: Theme.surfaceLow; opacity: 0.9; edge: 3; edgeTone: Qt.alpha(pill.tone, 0.5) }
        ImageElement {
            source: ":/prizes/" + pill.currency + ".svg"; width: 82; height: 82; fit: ImageElement.Inside
            anchors { left: parent.left; leftMargin: 20; verticalCenter: parent.verticalCenter }
        }
        Caption {
            id: number; markup: true; size: 48; weight: Font.Black; leastScale: 0.6; align: Text.AlignHCenter
            anchors { left: parent.left; leftMargin: 104; right: parent.right; rightMargin: 30; verticalCenter: parent.verticalCenter }
        }
        ButtonElement { id: tap; anchors.fill: parent }
    }
    component FooterTab: Item {
        id: tab
        property alias button: tap
        property alias light: lit
        property alias label: words
        property alias caption: words.text
        property string symbol
        width: parent.width / 2
        height: parent.height
        GroupElement {
            id: lit
            anchors.fill: parent
            PlateElement { anchors.fill: parent; tone: Theme.pitch; toneDeep: Theme.pitchDeep }
            Rectangle { width: parent.width; height: 8; color: Theme.pitchLight }
        }
        Row {
            anchors.centerIn: parent
            spacing: 24
            Icon { name: tab.symbol; size: 92; tint: words.color; anchors.verticalCenter: parent.verticalCenter }
            Caption { id: words; size: Theme.body; weight: Font.Bold; anchors.verticalCenter: parent.verticalCenter }
        }
        ButtonElement { id: tap; anchors.fill: parent }
    }
    component Heading: Caption { size: Theme.small; color: Theme.textSoft; anchors.verticalCenter: parent.verticalCenter }

    TabSwitcherStyle {
        id: strip
        activeLabelColor: Theme.text
        inactiveLabelColor: Theme.textFaint
        TabSwitcherEntry { activeBackground: teamTab.light; label: teamTab.label }
        TabSwitcherEntry { activeBackground: matchTab.light; label: matchTab.label }
    }

    PageBackground {}
    GroupElement {
        id: match
        anchors { fill: parent; bottomMargin: footer.height }

        // Two club colours with a seam between them.
        Item {
            LayoutMirroring.enabled: false
            LayoutMirroring.childrenInherit: true
            width: parent.width
            height: root.clubsHeight + 106
            ImageElement { x: 820; width: 980; height: parent.height; source: ":/matchday/half-home.svg"; tint: home.clubColor }
            ImageElement { x: 820; width: 980; height: parent.height; source: ":/matchday/half-light-home.svg" }
            ImageElement { width: 980; height: parent.height; source: ":/matchday/half-away.svg"; tint: away.clubColor }
            ImageElement { width: 980; height: parent.height; source: ":/matchday/half-light-away.svg" }
        }

        Item {
            id: header
            anchors { left: parent.left; right: parent.right; top: parent.top; margins: 30 }
            height: 132
            IconButton { id: back; symbol: "back"; anchors { left: parent.left; verticalCenter: parent.verticalCenter } }
            Row {
                spacing: 24
                anchors { left: back.right; leftMargin: 24; verticalCenter: parent.verticalCenter }
                Pill { id: money; currency: "money"; width: 520; tone: Theme.pitchLight }
                Pill { id: health; currency: "health"; width: 480; tone: Theme.danger }
                Pill { id: stamina; currency: "stamina"; width: 480; tone: Theme.pitchLight }
                Pill { id: energy; currency: "energy"; width: 480; tone: Theme.gold }
            }
        }
        GroupElement {
            id: timer
            width: timerText.width + 44
            height: 56
            anchors { horizontalCenter: header.right; horizontalCenterOffset: -270; top: header.bottom; topMargin: -24 }
            Flat { anchors.fill: parent; radius: 28; color: Theme.surfaceHigh }
            Caption { id: timerText; size: Theme.tiny; weight: Font.Bold; color: Theme.gold; anchors.centerIn: parent }
        }

        Item {
            id: title
            y: root.isShort ? 176 : 226
            width: leagueName.width + 190
            height: 116
            anchors.horizontalCenter: parent.horizontalCenter
            Flat { anchors.fill: parent; radius: height / 2; color: Theme.night; opacity: 0.62 }
            Caption { id: leagueName; size: Theme.body; weight: Font.Bold; anchors { left: parent.left; leftMargin: 132; verticalCenter: parent.verticalCenter } }
        }
        ImageElement { id: leagueLogo; width: 80; height: 80; fit: ImageElement.Inside; anchors { left: title.left; leftMargin: 34; verticalCenter: title.verticalCenter } }

        NextMatchTeam { id: home; isShort: root.isShort; y: root.isShort ? 310 : 402; anchors.left: parent.left }
        NextMatchTeam { id: away; isShort: root.isShort; isHome: false; y: home.y; anchors.right: parent.right }
        ImageElement {
            id: versus
            source: ":/matchday/versus.svg"
            width: 244
            height: 155
            y: home.y + home.crest / 2 - height / 2 + 24
            anchors.horizontalCenter: parent.horizontalCenter
        }

        // The eleven.
        GroupElement {
            anchors {
                left: parent.left; right: parent.right; top: parent.top; bottom: parent.bottom; leftMargin: 40; rightMargin: 40
                topMargin: root.clubsHeight; bottomMargin: 550 + (root.isShort ? 60 : 110)
            }
            Item {
                width: parent.width
                height: Math.min(parent.height, 84 + 11 * 138 + 12)
                PlateElement { anchors.fill: parent; radius: Theme.radius; tone: Qt.alpha(Theme.surfaceLow, 0.96); toneDeep: Qt.alpha(Theme.night, 0.94); rim: 0.16 }
                Item {
                    id: headings
                    width: parent.width
                    height: 84
                    Heading { text: "پست"; anchors { horizontalCenter: parent.left; horizontalCenterOffset: 101 } }
                    Heading { text: "ترکیب اصلی"; anchors { left: parent.left; leftMargin: 196 } }
                    Heading { text: "وضعیت"; anchors { horizontalCenter: parent.right; horizontalCenterOffset: root.showsStamina ? -580 : -290 } }
                    Heading { text: "انرژی"; visible: root.showsStamina; anchors { horizontalCenter: parent.right; horizontalCenterOffset: -321 } }
                    Heading { text: "قدرت"; anchors { horizontalCenter: parent.right; horizontalCenterOffset: -99 } }
                }
                Scroller {
                    id: playerScroller
                    anchors { left: parent.left; right: parent.right; top: headings.bottom; bottom: parent.bottom; bottomMargin: 8 }
                    Column { id: playerRows; width: playerScroller.width }
                }
                RetryNote { id: again; anchors.centerIn: playerScroller }
            }
        }

        QuickFixDrawerView {
            id: quickFixes
            toggleButton: handle
            dimmerButton: dimmer
            anchors.fill: parent

            Rectangle { anchors.fill: parent; color: Theme.night; opacity: 0.78 * quickFixes.openness; visible: opacity > 0 }
            ButtonElement { id: dimmer; visible: quickFixes.isOpen; sound: "none"; anchors.fill: parent }
            Item {
                id: dock
                // The rows push the plate up; gauge and button stand still.
                readonly property real stack: Math.min(issues.contentHeight + (quickFixes.countdown ? 96 : 0), root.height - 1500)
                anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
                height: 550 + quickFixes.openness * (stack + 36)
                Item {
                    id: tab
                    width: 720
                    height: 150
                    anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.top; bottomMargin: -60 }
                    PlateElement { anchors.fill: parent; radius: Theme.radius; tone: Theme.surfaceHigh; toneDeep: Theme.surfaceHigh; rim: 0.3 }
                    Row {
                        spacing: 20
                        anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 14 }
                        Caption { text: quickFixes.isOpen ? "بستن" : "بررسی تیم"; size: Theme.small; weight: Font.Bold; anchors.verticalCenter: parent.verticalCenter }
                        Icon { name: "back"; rotation: quickFixes.isOpen ? 90 : -90; size: 46; tint: Theme.accent; anchors.verticalCenter: parent.verticalCenter }
                    }
                }
                PlateElement { anchors { fill: parent; bottomMargin: -80 } radius: 56; tone: Theme.surfaceHigh; toneDeep: Theme.surface; rim: 0.3 }
                ButtonElement { id: handle; anchors { fill: tab; margins: -20; bottomMargin: 40 } }
                // The plate takes the taps that miss its buttons.
                GroupElement { blocksInput: true; anchors.fill: parent }
                Item {
                    clip: true
                    opacity: quickFixes.openness
                    visible: opacity > 0
                    enabled: quickFixes.isOpen
                    anchors { left: parent.left; right: parent.right; top: parent.top; bottom: gauge.top; leftMargin: 64; rightMargin: 64; topMargin: 42 }
                    Row {
                        id: clock
                        visible: quickFixes.countdown !== ""
                        height: visible ? 96 : 0
                        spacing: 22
                        anchors.horizontalCenter: parent.horizontalCenter
                        Icon { name: "time"; size: 58; tint: Theme.gold; anchors.verticalCenter: parent.verticalCenter }
                        Caption { text: "تا بهبود مصدوم‌ها"; size: Theme.small; color: Theme.textSoft; anchors.verticalCenter: parent.verticalCenter }
                        Caption { text: quickFixes.countdown; size: 58; weight: Font.Black; color: Theme.gold; anchors.verticalCenter: parent.verticalCenter }
                    }
                    Scroller {
                        id: issues
                        anchors { left: parent.left; right: parent.right; top: clock.bottom; bottom: parent.bottom }
                        Column { id: issueRows; width: issues.width; spacing: 20 }
                    }
                }
                ReadinessGauge { id: gauge; anchors { left: parent.left; right: parent.right; bottom: start.top; leftMargin: 64; rightMargin: 64; bottomMargin: 36 } }
                Glow { id: startLight; parent: start.parent; visible: root.startEnabled; radius: 46; color: Theme.accentDeep; strength: 1; spread: 60; drop: 10; anchors { fill: start; margins: -60 } }
                GameButton {
                    id: start
                    height: 216
                    anchors { left: parent.left; right: parent.right; bottom: parent.bottom; leftMargin: 64; rightMargin: 64; bottomMargin: 44 }
                    tone: root.startEnabled ? Theme.accent : Theme.surfaceHigh
                    toneDeep: root.startEnabled ? Theme.accentDeep : Theme.surface
                    ink: root.startEnabled ? Theme.accentInk : Theme.textFaint
                    caption: "شروع بازی"
                    icon: "whistle"
                    size: 80
                    Item {
                        visible: root.startCost > 0
                        width: cost.width + 60
                        height: 116
                        anchors { right: parent.right; rightMargin: 44; verticalCenter: parent.verticalCenter }
                        Flat { anchors.fill: parent; radius: height / 2; color: Theme.accentInk; opacity: root.startEnabled ? 0.88 : 0.5 }
                        Row {
                            id: cost
                            spacing: 10
                            anchors.centerIn: parent
                            ImageElement { source: ":/prizes/energy.svg"; width: 70; height: 70; fit: ImageElement.Inside; anchors.verticalCenter: parent.verticalCenter }
                            Caption { markup: true; text: "<small><b>x</b></small>" + root.startCost; size: 60; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
                        }
                    }
                }
            }
        }
    }
    Item { id: squad; anchors { fill: parent; bottomMargin: footer.height } }
    Item {
        id: footer
        height: 226
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        PlateElement { anchors.fill: parent; tone: Theme.surface; toneDeep: Theme.surfaceLow; rim: 0.2 }
        Row {
            anchors.fill: parent
            FooterTab { id: teamTab; caption: "ترکیب"; symbol: "people" }
            FooterTab { id: matchTab; caption: "بازی"; symbol: "ball" }
        }
    }
}
