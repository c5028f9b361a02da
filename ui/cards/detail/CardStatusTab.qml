import QtQuick
import Engine
import Foundation
import Screens.Cards

// Energy and health, each with what helps at once.
PlayerCardDetailStatusTabView {
    id: root
    warningRoot: warning
    warningTxt: warning.label
    warningIcon: warning.picture
    banWarningRoot: ban
    banWarningTxt: ban.label
    staminaPanelRoot: energy
    staminaStateTxt: energy.state
    staminaBar: bar
    staminaBarOutline: outline
    staminaPercentTxt: percent
    staminaRecoveryRoot: energy.countdown
    staminaRecoveryTxt: energy.countdownText
    staminaActionButton: rest
    staminaRecoveredBurst: refreshed
    healthStateTxt: health.state
    healthIcon: health.picture
    healthRecoveryRoot: health.countdown
    healthRecoveryTxt: health.countdownText
    healthActionButton: heal
    healthRecoveredBurst: healed
    confirmRoot: dock
    cancelButton: dock.cancelButton
    adButton: dock.adButton
    spendButton: dock.spendButton
    bigSpendButton: dock.bigSpendButton
    spendCostTxt: cost.label
    spendCostIcon: cost.picture
    staminaCostRoot: staminaCost
    staminaCostTxt: staminaCost.label
    healthCostRoot: healthCost
    healthCostTxt: healthCost.label
    warningDangerSprite: ":/icons/warning.svg"
    healthyIconSprite: ":/icons/heartbeat.svg"
    minorInjurySprite: ":/icons/plaster.svg"
    severeInjurySprite: ":/icons/sling.svg"
    healthyIconColor: Theme.pitchLight
    minorInjuryColor: Theme.accent
    severeInjuryColor: Theme.danger
    highEnergyColor: Theme.pitchLight
    midEnergyColor: Theme.accent
    lowEnergyColor: Theme.danger
    // Nothing else keeps him out.
    readonly property bool onlyBanned: ban.active && !severe

    component Vital: Panel {
        id: vital
        property string title
        property alias symbol: sign.source
        property alias tint: sign.tint
        readonly property alias state: word
        readonly property alias picture: sign
        readonly property alias countdown: wait
        readonly property alias countdownText: clock
        readonly property alias medal: coin
        // From its middle to the panel's lower edge.
        property real footHeight: 131
        // With room for a large picture, everything stands in the middle.
        property bool isGrand: false
        width: 1672

        function bounce() { leap.restart() }

        Flat {
            id: coin
            width: vital.isGrand ? 540 : 168
            height: width
            radius: width / 2
            color: vital.isGrand ? "transparent" : Qt.tint(Theme.surfaceLow, Qt.alpha(sign.tint, 0.22))
            anchors { left: parent.left; leftMargin: vital.isGrand ? (vital.width - width) / 2 : 52; top: parent.top; topMargin: 50 }
        }
        Icon { id: sign; size: 104; opacity: vital.isGrand ? 0 : 1; anchors.centerIn: coin }
        Column {
            id: words
            anchors {
                left: coin.right
                leftMargin: vital.isGrand ? -(coin.width + width) / 2 : 36
                verticalCenter: coin.verticalCenter
                verticalCenterOffset: vital.isGrand ? 366 : 0
            }
            Caption { text: vital.title; size: Theme.small; color: Theme.textSoft; anchors { left: parent.left; leftMargin: vital.isGrand ? (words.width - width) / 2 : 0 } }
            Caption { id: word; size: Theme.title; weight: Font.Black; height: 116; anchors { left: parent.left; leftMargin: vital.isGrand ? (words.width - width) / 2 : 0 } }
        }
        GroupElement {
            id: wait
            width: clockRow.width
            height: clockRow.height
            anchors { left: parent.left; leftMargin: 52; verticalCenter: parent.bottom; verticalCenterOffset: -vital.footHeight }
            Row {
                id: clockRow
                visible: clock.text !== ""
                spacing: 18
                Icon { name: "time"; size: 56; tint: Theme.textFaint; anchors.verticalCenter: parent.verticalCenter }
                Caption { id: clock; size: Theme.small; weight: Font.Bold; color: Theme.textSoft; anchors.verticalCenter: parent.verticalCenter }
            }
        }
        SequentialAnimation {
            id: leap
            NumberAnimation { target: sign; property: "scale"; to: 1.15; duration: 120; easing.type: Easing.OutQuad }
            NumberAnimation { target: sign; property: "scale"; to: 1; duration: 180; easing.type: Easing.OutBack }
        }
    }

    // In place of a countdown.
    component Praise: Row {
        property alias text: words.text
        spacing: 18
        anchors { left: parent.left; leftMargin: 52; verticalCenter: parent.bottom; verticalCenterOffset: -108 }
        Icon { name: "check"; size: 56; tint: Theme.pitchLight; anchors.verticalCenter: parent.verticalCenter }
        Caption { id: words; size: Theme.small; weight: Font.Bold; color: Theme.textSoft; anchors.verticalCenter: parent.verticalCenter }
    }

    Column {
        spacing: Theme.space
        anchors.horizontalCenter: parent.horizontalCenter
        Column {
            spacing: Theme.gap
            visible: warning.active || ban.active
            NoticeStrip { id: warning; width: 1672; tone: root.severe ? Theme.danger : Theme.accent }
            NoticeStrip { id: ban; width: 1672; tone: Theme.danger; markup: true; symbol: ":/squad/card-red.svg"; symbolTint: Theme.light }
        }
        Vital {
            id: energy
            title: "انرژی"
            symbol: ":/icons/stamina.svg"
            tint: bar.color
            height: rest.active ? 650 : 530
            Caption {
                id: percent
                size: 170
                weight: Font.Black
                color: root.staminaSteps > 0 ? Theme.pitchLight : Theme.text
                anchors { right: parent.right; rightMargin: 52; verticalCenter: parent.top; verticalCenterOffset: 128 }
            }
            GroupElement {
                id: outline
                anchors { fill: bar; margins: -12 }
                Flat { anchors.fill: parent; radius: height / 2; color: "transparent"; edge: 6; edgeTone: Qt.alpha(Theme.chosenLight, 0.6) }
            }
            CardBar { id: bar; anchors { left: parent.left; right: parent.right; leftMargin: 52; rightMargin: 52; top: parent.top; topMargin: 262 } }
            RecoveryBurst { id: refreshed; anchors.fill: bar; onActiveChanged: if (!active) energy.bounce() }
            Praise { visible: !rest.active && energy.state.text !== ""; text: "تازه‌نفس است و تا سوت پایان می‌دود" }
            CareButton {
                id: rest
                width: 560
                height: 148
                caption: root.staminaActionText
                icon: root.staminaSteps > 0 ? "" : "plus"
                isTaken: root.staminaSteps > 0
                isNext: !root.injured
                anchors { right: parent.right; rightMargin: 52; bottom: parent.bottom; bottomMargin: 56 }
            }
        }
        Vital {
            id: health
            title: "سلامت"
            isGrand: !energy.active
            height: isGrand ? 1114 : 440
            footHeight: 130
            LargeHeart {
                visible: health.isGrand && health.picture.active
                tint: health.tint
                hurt: root.injured
                severe: root.severe
                anchors.centerIn: health.medal
            }
            Praise {
                visible: !root.injured && health.state.text !== ""
                text: "هیچ دردی ندارد و منتظر سوت شروع است"
                anchors.leftMargin: health.isGrand ? (health.width - width) / 2 : 52
            }
            CareButton {
                id: heal
                width: 560
                height: 148
                caption: root.healthActionText
                icon: root.healUnits > 0 ? "" : "plus"
                isTaken: root.healUnits > 0
                isNext: root.staminaSteps === 0
                anchors { right: parent.right; rightMargin: 52; bottom: parent.bottom; bottomMargin: 56 }
            }
            RecoveryBurstEffect {
                id: healed
                anchors.centerIn: health.medal
                width: health.isGrand ? 1100 : health.medal.width * 3.6
                height: width
                scale: 0.35 + progress * 0.65
                opacity: 1 - progress
                onActiveChanged: if (!active) health.bounce()
                SoftLight { anchors.fill: parent; color: Theme.pitchLight; hot: true }
            }
        }
    }
    CardDock {
        id: dock
        cost: CostCapsule { id: cost }
        bigCost: Row {
            // The button leaves out what has no width, and a row in it would then never get one.
            width: (staminaCost.active ? staminaCost.width : 0) + (healthCost.active ? healthCost.width + spacing : 0)
            spacing: Theme.gap
            CostCapsule { id: staminaCost; symbol: ":/prizes/stamina.svg" }
            CostCapsule { id: healthCost; symbol: ":/prizes/health.svg" }
        }
    }
}
