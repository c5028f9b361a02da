import QtQuick
import Engine
import Foundation
import Screens.Common
import Screens.Cards

// His contract is a real sheet of paper. Selling him is possible below it, and never advertised.
PlayerCardDetailContractTabView {
    id: root
    warningRoot: warning
    warningText: warning.label
    warningIcon: warning.picture
    matchesRemainingText: matches
    renewButton: renew
    renewedBurst: burst
    confirmRoot: dock
    cancelButton: dock.cancelButton
    adButton: dock.adButton
    spendButton: dock.spendButton
    bigSpendButton: dock.bigSpendButton
    spendCostText: cost.label
    bigSpendCostText: bigCost.label
    saleRoot: sale
    sellButton: sell
    sellPrice: price
    expiringIcon: ":/icons/hourglass.svg"
    expiredIcon: ":/squad/contract-expired.svg"
    retiredIcon: ":/icons/boot.svg"
    // On paper white would vanish: all are inks.
    healthyColor: Theme.pitch
    expiringColor: Qt.darker(Theme.accentDeep, 1.35)
    expiredColor: Theme.dangerDeep
    retiredColor: Theme.accentInk
    normalColor: Theme.accentInk
    onRenewed: stamp.restart()

    Column {
        spacing: Theme.space
        anchors.horizontalCenter: parent.horizontalCenter
        NoticeStrip { id: warning; width: 1672; tone: root.retired ? Theme.textFaint : root.expired ? Theme.danger : Theme.accent; symbolTint: root.expired && !root.retired ? Theme.light : tone }
        Item {
            width: 1672
            height: 980
            Glow { radius: 30; strength: 0.5; spread: 40 }
            LatePicture { picture: ":/career/contract.svg"; anchors.fill: parent }
            Item {
                visible: matches.text !== ""
                anchors { fill: parent; margins: 92 }
                Caption {
                    id: heading
                    text: root.expired || root.retired ? "از قراردادش مانده" : "برای باشگاه تو به میدان می‌رود، تا"
                    weight: Font.Bold
                    color: Theme.paperFaint
                    anchors { left: parent.left; top: parent.top; topMargin: -18 }
                }
                Row {
                    spacing: 34
                    anchors { left: parent.left; top: parent.top; topMargin: 32 }
                    Caption { id: matches; size: 380; weight: Font.Black; height: 500 }
                    Caption { text: "بازی دیگر"; size: Theme.title; weight: Font.Black; color: Theme.accentInk; anchors { bottom: parent.bottom; bottomMargin: 84 } }
                }
                Flat { id: line; width: 560; height: 4; color: Qt.alpha(Theme.paperFaint, 0.7); anchors { right: parent.right; top: parent.top; topMargin: 432 } }
                ImageElement {
                    source: ":/heroes/signature.svg"
                    fit: ImageElement.Inside
                    width: 440
                    height: 213
                    visible: !root.retired
                    anchors { right: line.right; rightMargin: -20; bottom: line.bottom; bottomMargin: -6 }
                }
                Item {
                    id: seal
                    width: 260
                    height: 260
                    anchors { right: parent.right; top: parent.top; topMargin: 30 }
                    opacity: root.retired ? 0.3 : 1
                    LatePicture { picture: ":/heroes/wax.svg"; anchors.fill: parent }
                }
            }
            GameButton {
                id: renew
                readonly property bool isChosen: root.steps > 0
                caption: root.renewCaption
                icon: isChosen ? "" : "pen"
                height: 180
                size: isChosen ? 92 : 62
                tone: isChosen ? Theme.pitchLight : Theme.accent
                toneDeep: isChosen ? Theme.pitch : Theme.accentDeep
                ink: isChosen ? Theme.text : Theme.accentInk
                anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 92 }
            }
            RecoveryBurst { id: burst; color: Theme.accent; anchors.fill: renew }
        }
        GroupElement {
            id: sale
            width: 1672
            height: 256
            Flat { anchors.fill: parent; radius: Theme.radius; color: Theme.surfaceLow; edge: 3; edgeTone: Qt.alpha(Theme.light, 0.08) }
            Icon { id: hands; name: "handshake"; size: 110; tint: Theme.textFaint; anchors { left: parent.left; leftMargin: 48; verticalCenter: parent.verticalCenter } }
            Column {
                anchors { left: hands.right; leftMargin: 40; verticalCenter: parent.verticalCenter }
                Caption { text: "قیمت فروش"; size: Theme.small; color: Theme.textSoft; anchors.left: parent.left }
                CurrencyPrizeElement {
                    id: price
                    image: note
                    amountText: amount
                    width: sum.width
                    height: 110
                    anchors.left: parent.left
                    Row {
                        id: sum
                        spacing: 20
                        ImageElement { id: note; width: 76; height: 76; fit: ImageElement.Inside; anchors.verticalCenter: parent.verticalCenter }
                        Caption { id: amount; size: Theme.heading; weight: Font.Black; height: 110 }
                    }
                }
            }
            SecondaryButton { id: sell; caption: "فروش"; width: 440; anchors { right: parent.right; rightMargin: 44; verticalCenter: parent.verticalCenter } }
        }
    }
    CardDock {
        id: dock
        cost: CostCapsule { id: cost; symbol: ":/prizes/money.svg" }
        bigCost: CostCapsule { id: bigCost; symbol: ":/prizes/money.svg" }
    }
    SequentialAnimation {
        id: stamp
        NumberAnimation { target: seal; property: "scale"; from: 1.6; to: 1; duration: 180; easing.type: Easing.InCubic }
    }
}
