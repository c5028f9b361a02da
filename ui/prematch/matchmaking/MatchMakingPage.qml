import QtQuick
import Engine
import Screens.Common
import Screens.Prematch

MatchMakingPageView {
    id: root
    animator: show
    messageTxt: stage.message
    progressPercentTxt: stage.percent
    leagueLogoImg: badge
    homeLogoImg: home.crest
    awayLogoImg: away.crest
    homeNameTxt: home.clubName
    awayNameTxt: away.clubName
    homePowerTxt: home.number
    awayPowerTxt: away.number
    leagueFallbackSprite: ":/icons/trophy.svg"
    clubFallbackSprite: ":/club/logos/none.svg"

    ShowStage {
        id: stage
        progress: show.active ? show.progress : root.progress
        whiteness: show.whiteness
        anchors.fill: parent
        badgeContent: ImageElement { id: badge; anchors { fill: parent; margins: 40 } fit: ImageElement.Inside }

        ShowSide { id: away; isHome: false; clubColor: root.awayColor }
        ShowSide { id: home; clubColor: root.homeColor }
        ImageElement { id: seam; source: ":/matchday/seam.svg"; width: 2200; height: 132; rotation: 13.4; x: 900 - width / 2; y: 1825 - height / 2 }
        ImageElement { id: burst; source: ":/matchday/burst.svg"; width: 1300; height: 1300; x: 900 - width / 2; y: 1825 - height / 2 }
        ImageElement { id: flash; source: ":/matchday/flash.svg"; width: 3000; height: 3000; x: 900 - width / 2; y: 1825 - height / 2 }
        ImageElement { id: versus; source: ":/matchday/versus.svg"; width: 640; height: 405; x: 900 - width / 2; y: 1825 - height / 2 }
    }
    MatchMakingAnimator {
        id: show
        playsMusic: true
        contentRoot: stage.content
        leagueLogo: stage.badge
        homeColumn: home
        homeCrest: home.crest
        homeName: home.clubName
        homeNumber: home.number
        homeShade: home.shade
        homeTrails: home.trails
        awayColumn: away
        awayCrest: away.crest
        awayName: away.clubName
        awayNumber: away.number
        awayShade: away.shade
        awayTrails: away.trails
        centreBadge: versus
        burst: burst
        seam: seam
        flash: flash
        message: stage.message
        progressPercent: stage.percent
    }
}
