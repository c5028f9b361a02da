pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Foundation
import Screens.Common
import Screens.Squad

SquadTabView {
    id: root
    board: pitch
    retry: again
    displayFilter: display
    teamRatingTicker: power
    additionalOverallTicker: net
    additionalOverallImage: direction
    additionalOverallPositiveSprite: ":/squad/up.svg"
    additionalOverallNegativeSprite: ":/squad/down.svg"
    capCounterTxt: capacity.value
    recoveryCountdownRoot: recovery
    recoveryCountdownTxt: recovery.value
    infoButton: info
    infoPanelRoot: explanation
    playerPowerTxt: players.value
    bonusPowerTxt: bonus.value
    penaltyPowerTxt: penalty.value
    finalPowerTicker: total
    footer: business
    optimizeButton: optimize
    optimizePriceTxt: price.label
    confirmCancelContainer: decision
    confirmButton: confirm
    cancelButton: cancel
    editorButton: editor
    editorNotif: newcomer
    backButton: back

    component Fact: GroupElement {
        property alias icon: sign.name
        property alias caption: name.text
        property alias value: content
        width: 350
        height: 132
        anchors.verticalCenter: score.verticalCenter
        Well { anchors.fill: parent }
        Icon { id: sign; size: 62; tint: Theme.textFaint; anchors { left: parent.left; leftMargin: 22; verticalCenter: parent.verticalCenter } }
        Column {
            anchors { left: sign.right; leftMargin: 18; verticalCenter: parent.verticalCenter }
            Caption { id: name; size: Theme.tiny; color: Theme.textSoft }
            Caption { id: content; markup: true; size: 50; weight: Font.Black }
        }
    }
    component PowerRow: Item {
        property alias caption: name.text
        property alias words: reason.text
        property alias value: number
        property alias tone: number.color
        width: parent.width
        height: 176
        Column {
            width: 900
            anchors { left: parent.left; verticalCenter: parent.verticalCenter }
            Caption { id: name; weight: Font.Bold; width: parent.width }
            Caption { id: reason; size: Theme.small; color: Theme.textSoft; width: parent.width }
        }
        Caption { id: number; size: 74; weight: Font.Black; anchors { right: parent.right; verticalCenter: parent.verticalCenter } }
        Flat { width: parent.width; height: 2; opacity: 0.1; anchors.bottom: parent.bottom }
    }

    SquadTabEntranceAnimator { groups: [top, pitch, foot] }

    Item {
        id: top
        width: parent.width
        height: 344
        Caption {
            text: "ترکیب تیم"
            size: Theme.heading
            weight: Font.Black
            anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 36 }
        }
        IconButton { id: back; active: false; symbol: "back"; anchors { left: parent.left; leftMargin: 44; top: parent.top; topMargin: 22 } }
        Panel {
            id: score
            width: 944
            height: 160
            y: 172
            anchors.horizontalCenter: parent.horizontalCenter
            Row {
                spacing: 26
                anchors { left: parent.left; leftMargin: 40; verticalCenter: parent.verticalCenter }
                Caption { text: "قدرت تیم"; size: Theme.small; color: Theme.textSoft; anchors.verticalCenter: parent.verticalCenter }
                Ticker { id: power; size: Theme.hero; anchors.verticalCenter: parent.verticalCenter }
                Flat {
                    width: Math.max(170, change.width + 44)
                    height: 84
                    radius: 42
                    color: root.weakened ? Theme.dangerDeep : Theme.pitch
                    anchors.verticalCenter: parent.verticalCenter
                    Row {
                        id: change
                        spacing: 10
                        anchors.centerIn: parent
                        Ticker { id: net; size: 52; anchors.verticalCenter: parent.verticalCenter }
                        ImageElement { id: direction; width: 42; height: 42; anchors.verticalCenter: parent.verticalCenter }
                    }
                }
            }
            IconButton { id: info; symbol: "info"; anchors { right: parent.right; rightMargin: 14; verticalCenter: parent.verticalCenter } }
        }
        Fact { id: recovery; icon: "time"; caption: "تا آمادگی کامل"; anchors { left: parent.left; leftMargin: 44 } }
        Fact { id: capacity; icon: "cards"; caption: "ظرفیت تیم"; anchors { right: parent.right; rightMargin: 44 } }
    }
    Rectangle { color: Theme.surfaceLow; anchors { left: parent.left; right: parent.right; top: pitch.bottom; bottom: parent.bottom } }
    Item {
        id: foot
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; leftMargin: 44; rightMargin: 44; bottomMargin: 24 }
        height: 156
        GroupElement {
            id: business
            anchors.fill: parent
            PrimaryButton {
                id: optimize
                anchors.fill: parent
                icon: "sparkles"
                caption: "بهترین ترکیب"
                Flat {
                    // Always dark, so that also the red of a price that is too high can be read.
                    width: price.implicitWidth + 56
                    height: 92
                    radius: 46
                    color: Theme.night
                    opacity: optimize.interactable ? 1 : 0.5
                    anchors { right: parent.right; rightMargin: 26; verticalCenter: parent.verticalCenter }
                    CurrencyAmount { id: price; currency: "money"; size: 50; anchors.centerIn: parent }
                }
            }
        }
        GroupElement {
            id: decision
            anchors.fill: parent
            onActiveChanged: if (active) rise.restart()
            ParallelAnimation {
                id: rise
                NumberAnimation { target: answers; property: "opacity"; from: 0; to: 1; duration: 180 }
                NumberAnimation { target: answers; property: "y"; from: 40; to: 0; duration: 180; easing.type: Easing.OutCubic }
            }
            Row {
                id: answers
                width: parent.width
                height: parent.height
                spacing: Theme.gap
                ConfirmButton { id: confirm; icon: "check"; caption: "تایید تغییرات"; width: (parent.width - Theme.gap) * 0.62 }
                SecondaryButton { id: cancel; caption: "انصراف"; width: (parent.width - Theme.gap) * 0.38 }
            }
        }
    }
    SquadBoard {
        id: pitch
        anchors { left: parent.left; right: parent.right; top: top.bottom; bottom: foot.top; bottomMargin: 24 }
        corner: DisplayFilter { id: display; anchors.fill: parent }
        beside: IconButton {
            id: editor
            width: 150
            height: 150
            symbol: "team"
            anchors.bottom: parent.bottom
            Badge { id: newcomer; active: false; anchors { right: parent.right; top: parent.top } }
        }
    }
    RetryNote { id: again; isPage: true; anchors.centerIn: pitch }
    GroupElement {
        id: explanation
        blocksInput: true
        width: 1264
        height: panel.height
        y: 366
        anchors.horizontalCenter: parent.horizontalCenter
        Panel {
            id: panel
            width: parent.width
            height: rows.height + 112
            Column {
                id: rows
                y: 40
                anchors { left: parent.left; right: parent.right; leftMargin: 56; rightMargin: 56 }
                PowerRow { id: players; caption: "قدرت بازیکنان"; words: "مجموع قدرت ترکیب اصلی" }
                PowerRow { id: bonus; caption: "اثر ارتقا"; words: "هر ارتقا به قدرت بازیکن اضافه می‌کند"; tone: Qt.lighter(Theme.pitchLight, 1.3) }
                PowerRow { id: penalty; caption: "خارج از پست"; words: "بازیکن در پست خودش قوی‌تر است"; tone: Theme.dangerSoft }
                Item { width: 1; height: 32 }
                Well {
                    width: parent.width
                    height: 152
                    Caption { text: "قدرت نهایی"; weight: Font.Bold; anchors { left: parent.left; leftMargin: 40; verticalCenter: parent.verticalCenter } }
                    Ticker { id: total; size: 104; color: Theme.accent; anchors { right: parent.right; rightMargin: 40; verticalCenter: parent.verticalCenter } }
                }
            }
        }
        Rectangle {
            // Its tip points to the button.
            width: 44
            height: 44
            rotation: 45
            color: Theme.surfaceHigh
            z: -1
            x: 218
            y: -18
        }
    }
}
