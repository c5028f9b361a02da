pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Foundation
import Screens.Mainmenu

PlayTabView {
    id: root
    noLeagueSection: invitation
    activeSection: season
    finishedSection: finish
    manageLineupCard: lineup
    onboardingBadge: onboarding
    monthlyQuestsBadge: monthly
    dailyRewardBadge: dailyReward
    feedbackBadge: feedback
    dailyLoginBadge: dailyLogin
    readonly property real bottomRow: 380

    // A streak of light that runs over a button; the section's animator moves it.
    component Streak: RunningLight {
        anchors.fill: parent
        radius: 72
        thickness: 260
    }
    // Two floodlights that meet behind the thing in the middle.
    component Floodlights: Item {
        anchors.fill: parent
        opacity: 0.85
        Repeater {
            model: 2
            Rectangle {
                required property int index
                width: 420
                height: 2300
                x: index === 0 ? -80 : root.width - width + 80
                y: -260
                rotation: index === 0 ? -24 : 24
                transformOrigin: Item.Top
                gradient: Gradient {
                    GradientStop { position: 0; color: Qt.alpha(Theme.light, 0.26) }
                    GradientStop { position: 1; color: Qt.alpha(Theme.light, 0) }
                }
            }
        }
    }
    component Tile: ButtonElement {
        id: tile
        property string caption
        default property alias picture: place.data
        width: 340
        height: root.bottomRow
        PressScale {}
        PlateElement { anchors.fill: parent; radius: 56; tone: Theme.surfaceHigh; toneDeep: Theme.surface; rim: 0.3; depth: 14 }
        Item { id: place; width: 260; height: 230; anchors.horizontalCenter: parent.horizontalCenter; y: 32 }
        Caption { text: tile.caption; weight: Font.Black; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 40 } }
    }
    // What the two states without a match have in common: a great thing, two lines and one button.
    component Stage: Item {
        id: stage
        property alias title: headline
        property alias subtitle: line
        property alias titleText: headline.text
        property alias subtitleText: line.text
        property alias lines: words
        property alias button: big
        property alias beam: streak
        property alias caption: big.caption
        property alias icon: big.icon
        default property alias thing: hall.data
        anchors.fill: parent
        Item {
            id: hall
            width: 1700
            height: 1960
            scale: Math.min((parent.height - 1000) / 2080, 1.08)
            transformOrigin: Item.Bottom
            anchors { horizontalCenter: parent.horizontalCenter; bottom: words.top; bottomMargin: 30 }
        }
        Column {
            id: words
            anchors { left: parent.left; right: parent.right; bottom: big.top; bottomMargin: Theme.margin }
            spacing: 14
            Caption { id: headline; size: Theme.hero; weight: Font.Black; anchors.horizontalCenter: parent.horizontalCenter }
            Caption { id: line; weight: Font.Bold; color: Theme.textOnBlue; anchors.horizontalCenter: parent.horizontalCenter }
        }
        PrimaryButton {
            id: big
            size: Theme.hero
            weight: Font.Black
            radius: 72
            depth: 26
            height: 330
            over: Streak { id: streak }
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.margin }
        }
    }

    Floodlights {}

    NoLeagueSectionPresenter {
        id: invitation
        active: false
        anchors.fill: parent
        selectLeagueButton: choose.button
        Stage {
            id: choose
            titleText: "جام منتظر توست!"
            subtitleText: "لیگت را انتخاب کن و فصل را شروع کن"
            caption: "انتخاب لیگ"
            icon: "trophy"
            LightRays { id: cupFlash; width: 2100; height: 2100; color: Qt.alpha(Theme.accent, 0.4); opacity: 0; anchors.centerIn: cup }
            HeroLight { id: cupGlow; width: 2700; strength: 1.1; anchors.centerIn: cup }
            Plinth {
                anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom }
                front: Icon { name: "laurel"; size: 190; tint: Theme.gold; anchors.centerIn: parent }
            }
            Glints { color: Theme.goldLight }
            ImageElement { id: cup; source: ":/prizes/cup-gold.svg"; width: 1040; height: 1300; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 560 } }
        }
        NoLeagueSectionAnimator {
            presenter: invitation
            glow: cupGlow
            flash: cupFlash
            sweepStreak: choose.beam
            card: choose
            label: choose.lines
            pressed: choose.button
        }
    }

    FinishedLeagueSectionPresenter {
        id: finish
        active: false
        anchors.fill: parent
        resultButton: over.button
        // The last of the confetti still hangs in the air.
        SparkField {
            width: parent.width
            height: 1800
            kind: SparkField.Rain
            count: 90
            size: 40
            speed: 800
            life: 8
            time: 2
            colors: [Theme.gold, Theme.pitchLight, Theme.info, Theme.accent, Theme.light]
        }
        Stage {
            id: over
            titleText: "فصل تمام شد!"
            subtitleText: "ببین کجای جدول ایستادی و جایزه‌ات را بگیر"
            caption: "دیدن نتیجه"
            icon: "podium"
            LightRays { id: podiumFlash; width: 2100; height: 2100; color: Qt.alpha(Theme.accent, 0.4); opacity: 0; anchors.centerIn: winner }
            HeroLight { id: podiumGlow; width: 2700; strength: 1.1; anchors.centerIn: winner }
            SparkBurst { id: sparks; anchors.centerIn: winner }
            ImageElement {
                id: podium; source: ":/scenery/podium.svg"; width: 1480; height: 820; fit: ImageElement.Inside
                anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom }
            }
            Place { rank: 1; color: Theme.gold; size: 260; anchors { horizontalCenter: podium.horizontalCenter; verticalCenter: podium.verticalCenter; verticalCenterOffset: 80 } }
            Place { rank: 2; color: Theme.silver; anchors { horizontalCenter: podium.left; horizontalCenterOffset: 305; verticalCenter: podium.verticalCenter; verticalCenterOffset: 130 } }
            Place { rank: 3; color: Theme.bronze; anchors { horizontalCenter: podium.right; horizontalCenterOffset: -305; verticalCenter: podium.verticalCenter; verticalCenterOffset: 165 } }
            ImageElement { id: winner; source: ":/prizes/cup-gold.svg"; width: 720; height: 900; anchors { horizontalCenter: parent.horizontalCenter; bottom: podium.top; bottomMargin: -245 } }
            ImageElement { source: ":/prizes/cup-silver.svg"; width: 496; height: 620; anchors { horizontalCenter: podium.left; horizontalCenterOffset: 245; bottom: podium.top; bottomMargin: -330 } }
            ImageElement {
                source: ":/prizes/cup-bronze.svg"; width: 440; height: 550
                anchors { horizontalCenter: podium.right; horizontalCenterOffset: -245; bottom: podium.top; bottomMargin: -420 }
            }
            Glints {
                id: glints
                color: Theme.goldLight
                places: [[300, 420, 90], [480, 700, 120], [1270, 560, 130], [1420, 360, 70], [130, 700, 60], [1240, 960, 80], [1600, 1130, 60]]
            }
        }
        FinishedLeagueSectionAnimator {
            presenter: finish
            glow: podiumGlow
            flash: podiumFlash
            sweepStreak: over.beam
            panelRoot: over
            button: over.button
            title: over.title
            subtitle: over.subtitle
            burst: sparks
            stars: glints
        }
    }
    // How the podium's steps are numbered.
    component Place: Caption {
        property int rank
        text: rank
        size: 190
        weight: Font.Black
    }
    // The floodlights catch something in the air around the thing in the middle: [x, y, size]. On short phones the badges
    // come down far at both sides.
    component Glints: Item {
        id: air
        property color color: Theme.light
        property var places: [
            [390, 330, 90], [1330, 290, 130], [1380, 780, 70], [250, 1090, 90], [120, 1260, 50], [300, 1370, 60],
            [1460, 1080, 110], [1590, 1230, 56], [1430, 1360, 76], [150, 1500, 76]
        ]
        anchors.fill: parent
        Repeater {
            model: air.places
            LightFlare {
                required property var modelData
                x: modelData[0] - width / 2
                y: modelData[1] - height / 2
                width: modelData[2]
                height: width
                color: air.color
            }
        }
    }

    ActiveLeagueSectionPresenter {
        id: season
        active: false
        anchors.fill: parent
        view: match
        rewardStrip: strip
        ActiveLeagueSectionView {
            id: match
            anchors.fill: parent
            nextMatchButton: next
            opponentLogo: crest
            opponentLogoFallback: ":/club/logos/none.svg"
            opponentPowerTxt: power
            tableButton: table
            leagueLogo: logo
            leagueLogoFallback: ":/icons/trophy.svg"

            // Crest and button are one thing to tap.
            ButtonElement {
                id: next
                readonly property real room: parent.height - 250 - strip.height - root.bottomRow - 180
                anchors { left: parent.left; right: parent.right; top: parent.top; topMargin: 250; bottom: parent.bottom }
                Item {
                    id: hero
                    width: 1700
                    height: 1880
                    scale: Math.min(next.room / 2060, 1.1)
                    transformOrigin: Item.Top
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: Math.max(next.room - height * scale, 0) * 0.6
                    LightRays { id: crestFlash; width: 2000; height: 2000; color: Qt.alpha(Theme.pitchLight, 0.4); opacity: 0; anchors.centerIn: crest }
                    HeroLight { id: crestGlow; width: 2500; color: Theme.pitchLight; strength: match.hasOpponent ? 1 : 0.33; anchors.centerIn: crest }
                    Glints { visible: match.hasOpponent }
                    HeadingLine { text: "حریف بعدی"; anchors.horizontalCenter: parent.horizontalCenter }
                    Plinth {
                        light: "green"
                        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom }
                        front: Row {
                            anchors.centerIn: parent
                            spacing: 36
                            visible: match.hasOpponent
                            Caption { text: "قدرت"; size: Theme.title; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
                            RimmedNumber { id: power; size: 220; anchors.verticalCenter: parent.verticalCenter }
                        }
                    }
                    ImageElement { id: crest; width: 960; height: 960; fit: ImageElement.Inside; anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 250 } }
                }
                PrimaryButton {
                    id: go
                    caption: "بازی کن"
                    icon: "ball"
                    size: Theme.hero
                    weight: Font.Black
                    radius: 72
                    depth: 26
                    height: root.bottomRow
                    enabled: false
                    interactable: match.hasOpponent
                    over: Streak { id: goStreak; visible: match.hasOpponent }
                    anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.margin; leftMargin: Theme.margin + 372; rightMargin: Theme.margin + 372 }
                }
            }
            DailyMatchRewardStrip {
                id: strip
                anchors { left: parent.left; right: parent.right; bottom: parent.bottom; leftMargin: Theme.margin; rightMargin: Theme.margin; bottomMargin: Theme.margin + root.bottomRow + 40 }
                height: 366
                content: inside
                panel: prizes
                rewardBubble: bubble
                rewardBubbleIcon: extra
                cellTemplate: cell
                cellContainer: row
                packFallbackSprite: ":/prizes/pack.svg"
                Component { id: cell; RewardCell { width: 320 } }
                GroupElement {
                    id: inside
                    active: false
                    anchors.fill: parent
                    GroupElement {
                        id: prizes
                        anchors.fill: parent
                        PlateElement { anchors.fill: parent; radius: 52; tone: Theme.surface; toneDeep: Theme.surfaceLow; rim: 0.25; depth: 10 }
                        Row {
                            anchors.horizontalCenter: parent.horizontalCenter
                            y: 22
                            spacing: 18
                            Icon { name: "present"; size: 50; tint: Theme.gold }
                            Caption { text: "جایزهٔ بازی‌های امروز"; size: Theme.small; weight: Font.Bold; color: Theme.gold }
                        }
                        Row { id: row; height: 270; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 16 } }
                    }
                    GroupElement {
                        id: bubble
                        active: false
                        width: 1240
                        height: 276
                        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 20 }
                        SoftLight { width: parent.width * 1.2; height: parent.height * 1.9; color: Qt.alpha(Theme.gold, 0.3); anchors.centerIn: parent }
                        Rectangle {
                            width: 70; height: 70; rotation: 45; color: Theme.surface; border { width: 7; color: Theme.gold }
                            anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.bottom; verticalCenterOffset: -6 }
                        }
                        Flat { anchors.fill: parent; radius: 70; color: Theme.surface; edge: 7; edgeTone: Theme.gold }
                        Row {
                            anchors.centerIn: parent
                            spacing: 44
                            Column {
                                anchors.verticalCenter: parent.verticalCenter
                                Caption { text: "جوایز امروز مال تو شد!"; size: Theme.small; weight: Font.Bold; color: Theme.gold }
                                Caption { text: "هر بازی، باز هم جایزه"; size: Theme.heading; weight: Font.Black }
                            }
                            ImageElement { id: extra; width: 210; height: 210; rotation: 8; fit: ImageElement.Inside; anchors.verticalCenter: parent.verticalCenter }
                        }
                    }
                }
            }
            ManageLineupCard {
                id: lineup
                button: board
                newPlayersNotif: fresh
                upgradeIcon: rise
                width: 340
                height: root.bottomRow
                anchors { left: parent.left; bottom: parent.bottom; margins: Theme.margin }
                Tile { id: board; caption: "ترکیب"; SmallPitch { anchors.fill: parent } }
                GroupElement {
                    id: fresh
                    active: false
                    width: word.implicitWidth + 44
                    height: 74
                    anchors { left: parent.left; leftMargin: -14; top: parent.top; topMargin: -24 }
                    Flat { anchors.fill: parent; radius: height / 2; color: Theme.danger; edge: 5; edgeTone: Theme.light }
                    Caption { id: word; text: "جدید"; size: Theme.small; weight: Font.Black; anchors.centerIn: parent }
                }
                GroupElement {
                    id: rise
                    active: false
                    width: 96
                    height: 96
                    anchors { left: parent.left; leftMargin: -20; top: parent.top; topMargin: -26 }
                    Flat { anchors.fill: parent; radius: 48; color: Theme.pitchLight; edge: 6; edgeTone: Theme.light }
                    Icon { name: "level"; size: 54; tint: Theme.light; anchors.centerIn: parent }
                }
            }
            Tile {
                id: table
                caption: "جدول"
                anchors { right: parent.right; bottom: parent.bottom; margins: Theme.margin }
                ImageElement { id: logo; anchors.fill: parent; fit: ImageElement.Inside }
            }
        }
        ActiveLeagueSectionAnimator {
            presenter: season
            glow: crestGlow
            flash: crestFlash
            sweepStreak: goStreak
            view: match
            nextMatchCard: next
            tableCard: table
            manageLineupCard: lineup
            opponentCrest: crest
            leagueLogo: logo
            opponentPowerTxt: power
        }
    }

    // The badges belong to the tab and stand still while sections come and go.
    component Badges: Column {
        anchors { top: parent.top; topMargin: 250; leftMargin: 34; rightMargin: 34 }
        spacing: 40
    }
    Badges {
        anchors.left: parent.left
        DailyLoginBadge {
            id: dailyLogin
            button: calendar
            width: 250
            height: 286
            BadgeMedallion { id: calendar; caption: "ورود روزانه"; picture: "calendar"; metal: dailyLogin.claimReady ? "gold" : "green"; ready: dailyLogin.claimReady; dot: dailyLogin.claimReady }
            ScalePulse { target: calendar.medallion; active: dailyLogin.claimReady }
        }
        DailyRewardBadge {
            id: dailyReward
            button: gift
            width: 250
            height: 286
            BadgeMedallion { id: gift; caption: "جایزهٔ روزانه"; picture: "present"; metal: dailyReward.claimReady ? "gold" : "green"; ready: dailyReward.claimReady; pill: dailyReward.pillText }
            ScalePulse { target: gift.medallion; active: dailyReward.claimReady }
        }
        OnboardingBadge {
            id: onboarding
            button: steps
            width: 250
            height: 286
            BadgeMedallion { id: steps; caption: "قدم‌های اول"; picture: "whistle"; metal: onboarding.claimReady ? "gold" : "green"; ready: onboarding.claimReady; pill: onboarding.pillText }
            ScalePulse { target: steps.medallion; active: onboarding.claimReady }
        }
    }
    Badges {
        anchors.right: parent.right
        FeedbackBadge {
            id: feedback
            button: face
            iconImage: mood
            label: face.captionLabel
            timerText: clock
            activeIconSprite: ":/moods/love.svg"
            disabledIconSprite: ":/moods/love-dim.svg"
            activeLabelColor: Theme.text
            disabledLabelColor: Theme.textFaint
            width: 250
            height: clock.active ? 340 : 286
            BadgeMedallion {
                id: face
                caption: "بازخورد"
                metal: "slate"
                form: "disc"
                content: ImageElement { id: mood; anchors { fill: parent; margins: -14 } fit: ImageElement.Inside }
            }
            Caption {
                id: clock
                active: false
                size: Theme.tiny
                weight: Font.Bold
                color: Theme.gold
                edged: true
                anchors { horizontalCenter: parent.horizontalCenter; top: face.bottom }
            }
        }
        MonthlyQuestsBadge {
            id: monthly
            button: crown
            remainingRoot: left
            width: 250
            height: 286
            BadgeMedallion {
                id: crown; caption: "ماموریت ماه"; picture: "crown"; form: "disc"; metal: monthly.claimReady ? "gold" : "green"
                ready: monthly.claimReady; dot: monthly.claimReady
                pill: left.active ? monthly.remainingValue + " " + monthly.remainingUnit : ""
            }
            GroupElement { id: left }
            ScalePulse { target: crown.medallion; active: monthly.claimReady }
        }
    }
}
