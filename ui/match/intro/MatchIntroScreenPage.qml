import QtQuick
import Engine
import Foundation
import Screens.Common
import Screens.Match

MatchIntroScreenPageView {
    id: root
    animator: show
    messageTxt: stage.message
    progressPercentTxt: stage.percent
    leagueLogoImg: badge
    homeLogoImg: home.crest
    awayLogoImg: away.crest
    homeNameTxt: home.clubName
    awayNameTxt: away.clubName
    homeGoalsTxt: home.goals
    awayGoalsTxt: away.goals
    homeArrowImg: home.body
    awayArrowImg: away.body
    leagueFallbackSprite: ":/icons/trophy.svg"
    clubFallbackSprite: ":/club/logos/none.svg"
    transition: TransitionOverride { kind: TransitionOverride.Fade }

    // The match behind it cannot be touched.
    GroupElement { anchors.fill: parent; blocksInput: true }
    ShowStage {
        id: stage
        progress: show.active ? show.progress : root.progress
        whiteness: show.whiteness
        anchors.fill: parent
        badgeContent: ImageElement { id: badge; anchors { fill: parent; margins: 40 } fit: ImageElement.Inside }

        SecondHalfArrow { id: away; isHome: false }
        SecondHalfArrow { id: home }
        ImageElement { id: seam; source: ":/matchday/seam.svg"; width: 2200; height: 132; x: 900 - width / 2; y: 1875 - height / 2 }
        ImageElement { id: burst; opacity: 0.5; source: ":/matchday/burst.svg"; width: 1300; height: 1300; x: 900 - width / 2; y: 1875 - height / 2 }
        ImageElement { id: flash; opacity: 0; source: ":/matchday/flash.svg"; width: 3000; height: 3000; x: 900 - width / 2; y: 1875 - height / 2 }
        Item {
            id: scoreboard
            width: 980
            height: 270
            x: 900 - width / 2
            y: 1875 - height / 2
            Glow { radius: 60; color: Theme.accent; strength: 0.75; spread: 60; drop: 0 }
            PlateElement { anchors.fill: parent; radius: 56; tone: Theme.surfaceHigh; toneDeep: Theme.night; rim: 0.7; depth: 14 }
            Row {
                spacing: 44
                anchors { centerIn: parent; verticalCenterOffset: -8 }
                Caption { text: "نیمه دوم"; size: 132; weight: Font.Black; color: Theme.accent; anchors.verticalCenter: parent.verticalCenter }
                Icon { name: "whistle"; size: 132; tint: Theme.accent; anchors.verticalCenter: parent.verticalCenter }
            }
        }
    }
    MatchIntroScreenAnimator {
        id: show
        whistles: true
        contentRoot: stage.content
        leagueLogo: stage.badge
        homeColumn: home
        homeCrest: home.crest
        homeName: home.clubName
        homeNumber: home.goals
        homeShade: home.shade
        homeTrails: home.trails
        awayColumn: away
        awayCrest: away.crest
        awayName: away.clubName
        awayNumber: away.goals
        awayShade: away.shade
        awayTrails: away.trails
        centreBadge: scoreboard
        burst: burst
        seam: seam
        flash: flash
        message: stage.message
        progressPercent: stage.percent
    }
}
