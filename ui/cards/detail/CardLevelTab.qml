pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Foundation
import Screens.Cards

// A small shield in the outline of his own card: light climbs its edges up to the next level.
PlayerCardDetailUpgradeTabView {
    id: root
    // What leaps in a celebration.
    readonly property alias shield: badge
    readonly property alias levelNumber: level
    readonly property alias lastLevelNumber: lastHeading.level
    readonly property bool isOnHisWay: stand === PlayerCardDetailUpgradeTabView.OnHisWay
    readonly property bool isReady: stand === PlayerCardDetailUpgradeTabView.Ready
    progressStateObj: progress
    readyToUpgradeStateObj: ready
    lastLevelStateObj: last
    upgradeLevelTxt: level
    currentStepTxt: xp
    maxStepTxt: threshold
    upgradeProgressBar: bar
    xpGainBarBurst: barBurst
    xpGainRingBurst: shieldBurst
    rankUpBurst: rise
    addXpSmallButton: light
    addXpLargeButton: hard
    addXpSmallCostTxt: light.price
    addXpLargeCostTxt: hard.price
    readyLevelTxt: readyHeading.level
    rankUpButton: rankUp
    rankUpCostTxt: rankUpCost.label
    lastLevelTxt: lastHeading.level
    levelBadgeFill: fill
    levelBadgeDeltaFill: gain
    levelRingBg: track
    levelBadgeLevelTxt: number
    levelBadgeReadyGlow: glow
    levelRingProgressSprite: ":/career/rim-level.svg"
    levelRingReadySprite: ":/career/rim-gold.svg"
    levelRingCompleteSprite: ":/career/rim-gold.svg"

    component Training: GameButton {
        id: training
        property string title
        property string symbol
        readonly property alias price: cost.label
        width: 761
        height: 400
        radius: Theme.radius
        Caption { text: training.title; size: Theme.heading; weight: Font.Black; color: training.lettering; anchors { left: parent.left; leftMargin: 48; top: parent.top; topMargin: 62 } }
        Icon {
            name: training.symbol
            size: 180
            tint: training.interactable && !training.glows ? Theme.info : training.lettering
            anchors { right: parent.right; rightMargin: 48; top: parent.top; topMargin: 44 }
        }
        CostCapsule { id: cost; symbol: ":/prizes/token.svg"; anchors { left: parent.left; leftMargin: 44; bottom: parent.bottom; bottomMargin: 40 } }
    }
    component Heading: Row {
        property alias before: lead.text
        property alias after: rest.text
        readonly property alias level: rank
        spacing: 26
        Caption { id: lead; size: Theme.title; weight: Font.Black; color: Theme.gold }
        Caption { id: rank; size: Theme.title; weight: Font.Black; color: Theme.gold }
        Caption { id: rest; size: Theme.title; weight: Font.Black; visible: text !== "" }
    }
    component Coin: Flat {
        width: 130
        height: 130
        radius: 65
        edge: 8
        edgeTone: Theme.levelLight
    }

    Item {
        id: panel
        width: 1672
        height: 1459
        anchors.horizontalCenter: parent.horizontalCenter
        Glow { visible: root.isReady; radius: Theme.radius; color: Theme.gold; strength: 0.6; spread: 50; drop: 0 }
        Panel {
            anchors.fill: parent
            raised: !root.isReady
            tone: root.isOnHisWay ? Theme.surfaceHigh : Qt.darker(Theme.goldDeep, 1.55)
            toneDeep: root.isOnHisWay ? Theme.surface : Qt.darker(Theme.goldDeep, 4)
        }
        Flat { visible: root.isReady; anchors.fill: parent; radius: Theme.radius; color: "transparent"; edge: 6; edgeTone: Theme.gold }
        Item {
            clip: true
            anchors { fill: parent; margins: 6 }
            LightRays {
                width: 2300
                height: 2300
                x: badge.x + badge.width / 2 - width / 2
                y: badge.y + badge.height / 2 - height / 2
                color: root.isOnHisWay ? Qt.alpha(Theme.info, 0.22) : Qt.alpha(Theme.gold, 0.26)
                turning: root.isReady ? 9 : 0
            }
        }

        GroupElement {
            id: last
            active: false
            anchors.fill: parent
            LatePicture {
                picture: ":/icons/laurel.svg"
                width: 1180
                height: 1180
                tint: Theme.gold
                y: badge.y + badge.height / 2 + 20 - height / 2
                anchors.horizontalCenter: parent.horizontalCenter
            }
            Heading { id: lastHeading; before: "بالاترین سطح"; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 160 } }
            Caption {
                text: "از این بالاتر، فقط نورافکن‌های ورزشگاه است"
                size: Theme.small
                weight: Font.Bold
                color: Theme.goldLight
                anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 80 }
            }
        }

        Item {
            id: badge
            width: root.isOnHisWay ? 430 : 520
            height: width * 620 / 440
            y: root.isOnHisWay ? 56 : root.isReady ? 80 : 190
            anchors.horizontalCenter: parent.horizontalCenter
            GroupElement {
                id: glow
                active: false
                anchors.centerIn: parent
                width: parent.width * 2
                height: width
                SoftLight { anchors.fill: parent; color: Qt.alpha(Theme.gold, 0.7) }
            }
            ImageElement { source: root.isOnHisWay ? ":/career/shield-blue.svg" : ":/career/shield-gold.svg"; anchors.fill: parent }
            GroupElement { id: track; anchors.fill: parent; ImageElement { source: ":/career/rim-empty.svg"; anchors.fill: parent } }
            ImageElement { id: gain; source: ":/career/rim-gain.svg"; fillFrom: ImageElement.Bottom; anchors.fill: parent }
            ImageElement { id: fill; fillFrom: ImageElement.Bottom; anchors.fill: parent }
            RecoveryBurstEffect {
                id: shieldBurst
                anchors.centerIn: parent
                width: parent.width * (1.2 + progress * 0.9)
                height: width
                opacity: 1 - progress
                SoftLight { anchors.fill: parent; color: Qt.alpha(Theme.levelLight, 0.7) }
            }
            RecoveryBurstEffect {
                id: rise
                anchors.centerIn: parent
                width: parent.width * (1.4 + progress * 1.6)
                height: width
                opacity: 1 - progress
                SoftLight { anchors.fill: parent; color: Theme.goldLight; hot: true }
            }
            Caption {
                text: "سطح"
                size: badge.width * 0.13
                weight: Font.Bold
                color: root.isOnHisWay ? Theme.levelLight : Theme.goldLight
                anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: parent.height * 0.13 }
            }
            Caption { id: number; size: badge.width * 0.56; weight: Font.Black; anchors { centerIn: parent; verticalCenterOffset: 6 } }
        }

        GroupElement {
            id: progress
            anchors.fill: parent
            Row {
                // A number stands before what it is measured by, also here.
                LayoutMirroring.enabled: false
                spacing: 16
                visible: xp.text !== ""
                anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 672 }
                Caption { id: xp; size: 112; weight: Font.Black; height: 150; color: root.gaining ? Theme.levelLight : Theme.text }
                Caption { text: "/"; size: 70; weight: Font.Bold; color: Theme.textFaint; anchors { bottom: parent.bottom; bottomMargin: 16 } }
                Caption { id: threshold; size: 70; weight: Font.Bold; color: Theme.textFaint; anchors { bottom: parent.bottom; bottomMargin: 16 } }
            }
            CardBar {
                id: bar
                height: 84
                color: Theme.advert
                gainColor: Theme.levelLight
                gainIsFull: true
                anchors { left: parent.left; right: parent.right; leftMargin: 100; rightMargin: 100; top: parent.top; topMargin: 856 }
            }
            RecoveryBurst { id: barBurst; color: Theme.levelLight; anchors.fill: bar }
            Coin { color: Theme.info; anchors { horizontalCenter: bar.left; verticalCenter: bar.verticalCenter } Caption { id: level; weight: Font.Black; size: 68; anchors.centerIn: parent } }
            Coin {
                color: Theme.surfaceLow
                edgeTone: Theme.textFaint
                anchors { horizontalCenter: bar.right; verticalCenter: bar.verticalCenter }
                Icon { name: "level"; size: 78; tint: Theme.textSoft; anchors.centerIn: parent }
            }
            Training { id: light; title: "تمرین سبک"; symbol: "kick"; anchors { left: parent.left; leftMargin: 55; bottom: parent.bottom; bottomMargin: 55 } }
            Training {
                id: hard
                title: "تمرین سخت"
                symbol: "lifting"
                tone: Theme.accent
                toneDeep: Theme.accentDeep
                ink: Theme.accentInk
                glows: true
                anchors { right: parent.right; rightMargin: 55; bottom: parent.bottom; bottomMargin: 55 }
            }
        }
        GroupElement {
            id: ready
            active: false
            anchors.fill: parent
            Heading { id: readyHeading; before: "سطح"; after: "آمادهٔ ارتقا"; anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 860 } }
            Caption {
                text: "تمرین‌هایش نتیجه داد؛ یک سطح بالاترش ببر"
                size: Theme.small
                weight: Font.Bold
                color: Theme.goldLight
                anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 1010 }
            }
            PrimaryButton {
                id: rankUp
                caption: "ارتقا"
                icon: "level"
                size: 92
                weight: Font.Black
                height: 224
                end: CostCapsule { id: rankUpCost; symbol: ":/prizes/money.svg"; size: 72 }
                anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 55 }
            }
        }
    }
}
