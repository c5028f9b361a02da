import QtQuick
import Engine
import Foundation
import Screens.Common
import Screens.Cards

// The man leads; below him stands the tab, and at the foot the way out for the thumb.
PlayerCardDetailPopupView {
    id: root
    closeButton: close
    backButton: back
    bannerAssetView: stage.frame
    playerImage: stage.photo
    nameText: stage.nameText
    ratingText: stage.ratingText
    flagImage: stage.flag
    clubLogoImage: stage.clubLogo
    leagueLogoImage: stage.leagueLogo
    outOfPositionWarning: stage.warning
    warningText: stage.warningText
    penaltyText: stage.penaltyText
    positionTemplate: stage.positionChip
    positionsContainer: stage.positions
    tabBar: strip
    statusTab: status
    contractTab: contract
    statsTab: info
    upgradeTab: level
    retry: again
    celebration: party
    defaultFlag: ":/icons/flag.svg"
    defaultClubLogo: ":/club/logos/none.svg"
    defaultLeagueLogo: ":/icons/trophy.svg"
    penalisedColor: Theme.dangerSoft
    risenColor: Theme.gold
    transition: TransitionOverride { kind: TransitionOverride.Fade; inDuration: 0.15; outDuration: 0.15 }
    onOpened: {
        stage.dimmed = false;
        stage.enter();
        coming.restart();
    }
    onSold: stage.dimmed = true

    ImageElement { anchors.fill: parent; source: ":/scenery/floodlit.svg"; coarse: true }
    PlayerStage { id: stage; isBanned: status.onlyBanned; width: parent.width; height: parent.height - 2070 }
    Rectangle { color: Theme.night; anchors { left: parent.left; right: parent.right; top: stage.bottom; bottom: parent.bottom } }
    IconButton { id: close; symbol: "close"; anchors { left: parent.left; leftMargin: Theme.margin; top: parent.top; topMargin: root.height < 3500 ? 168 : 208 } }
    SecondaryButton { id: back; caption: "بازگشت"; width: 560; height: 136; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 72 } }

    Item {
        id: contents
        anchors { left: parent.left; right: parent.right; top: stage.bottom; bottom: parent.bottom }
        Item {
            width: 1672
            height: 190
            anchors.horizontalCenter: parent.horizontalCenter
            Flat { anchors.fill: parent; radius: Theme.radius; color: Theme.surfaceLow; edge: 3; edgeTone: Qt.alpha(Theme.light, 0.08) }
            PlayerCardDetailTabBar {
                id: strip
                anchors.fill: parent
                Row {
                    CardTab { tab: PlayerCardDetailTabEntry.Status; caption: "وضعیت"; icon: "stamina" }
                    CardTab { tab: PlayerCardDetailTabEntry.Level; caption: "سطح"; icon: "level"; sign: "level" }
                    CardTab { tab: PlayerCardDetailTabEntry.Info; caption: "آمار"; icon: "chart" }
                    CardTab { tab: PlayerCardDetailTabEntry.Contract; caption: "قرارداد"; icon: "contract"; sign: "warning"; light: Theme.accent }
                }
            }
        }
        RetryNote { id: again; anchors { centerIn: parent; verticalCenterOffset: root.height < 3500 ? -20 : -330 } }
        Item {
            visible: !again.active
            anchors { fill: parent; topMargin: 230 }
            CardStatusTab { id: status; anchors.fill: parent }
            CardLevelTab { id: level; anchors.fill: parent }
            CardInfoTab { id: info; anchors.fill: parent }
            CardContractTab { id: contract; anchors.fill: parent }
        }
    }
    PlayerCardDetailCelebrationAnimator {
        id: party
        rankBurstParticles: stage.sparks
        bannerPunchTarget: stage.bannerTarget
        progressRankNumberTarget: level.levelNumber
        lastLevelRankNumberTarget: level.lastLevelNumber
        levelBadgePunchTarget: level.shield
        burstPunchStrength: 0.14
        onCelebrated: stage.celebrate()
    }
    SequentialAnimation {
        id: coming
        PropertyAction { target: contents; property: "opacity"; value: 0 }
        PauseAnimation { duration: 80 }
        NumberAnimation { target: contents; property: "opacity"; to: 1; duration: 140 }
    }
}
