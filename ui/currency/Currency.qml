pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common
import Screens.Currency

CurrencyHeaderView {
    id: root
    layout: row
    settingsButton: settings
    anchors.fill: parent

    component Balance: CurrencySectionView {
        property alias tint: look.tint
        property alias capped: look.capped
        icon: look.picture
        valueText: look.value
        maxText: look.most
        width: capped ? 470 : 376
        height: 112
        CurrencyPill { id: look }
    }
    CurrencyHeaderLayout {
        id: row
        readonly property real slotWidth: settings.active ? 496 : 553
        anchors { left: parent.left; right: parent.right; top: parent.top; topMargin: 36 }
        height: implicitHeight
        leftPadding: settings.active ? 210 : 40
        rightPadding: 40
        spacing: 30
        // Four fit beside each other where the settings leave their place.
        singleRowLimit: settings.active ? 3 : 4
        gridSlots: [
            GridSlot { item: money; column: 2; row: 0; width: row.slotWidth },
            GridSlot { item: coin; column: 1; row: 0; width: row.slotWidth },
            GridSlot { item: token; column: 0; row: 0; width: row.slotWidth },
            GridSlot { item: energy; column: 0; row: 1; width: row.slotWidth },
            GridSlot { item: stamina; column: 2; row: 1; width: row.slotWidth },
            GridSlot { item: health; column: 1; row: 1; width: row.slotWidth }
        ]
        RegenCurrencySectionView {
            id: energy
            key: "energy"
            icon: power.picture
            valueText: power.value
            maxText: power.most
            timerContainer: timer
            timerText: countdown
            hideTimerWhenFull: true
            width: 330
            height: 112
            CurrencyPill { id: power; tint: Theme.gold; capped: true }
            GroupElement {
                id: timer
                anchors { horizontalCenter: parent.horizontalCenter; top: parent.bottom; topMargin: -14 }
                width: countdown.implicitWidth + 36
                height: 46
                Flat { anchors.fill: parent; radius: height / 2; color: Theme.surfaceHigh }
                Caption { id: countdown; size: 34; weight: Font.Bold; color: Theme.gold; anchors.centerIn: parent }
            }
        }
        Balance { id: health; key: "health"; tint: Theme.danger }
        Balance { id: stamina; key: "stamina"; tint: Theme.pitchLight }
        Balance { id: token; key: "token"; tint: Theme.info; capped: true }
        Balance { id: coin; key: "coin"; tint: Theme.accent }
        Balance { id: money; key: "money"; tint: Theme.pitchLight }
    }
    GlobalSettingsButton {
        id: settings
        anchors { right: parent.right; top: parent.top; rightMargin: 40; topMargin: 26 }
    }
    // Over the balances, so that what flies lands on them.
    CurrencyGainEffect {
        anchors.fill: parent
        prewarmPerFrame: 40 // All at once: the splash page hides it, and every frame is a wait.
        flyIcon: Component {
            CurrencyFlyIcon {
                icon: body
                ghostA: near
                ghostB: far
                ImageElement { id: far; width: 84; height: 84 }
                ImageElement { id: near; width: 84; height: 84 }
                ImageElement { id: body; width: 96; height: 96 }
            }
        }
        impactBurst: Component {
            CurrencyGainImpactBurst {
                component Dot: Flat { width: 16; height: 16; radius: 8; color: Theme.accent }
                Dot {}
                Dot {}
                Dot {}
                Dot {}
                Dot {}
                Dot {}
                Dot {}
                Dot {}
            }
        }
    }
}
