import QtQuick
import Engine
import Foundation
import Screens.Common
import Screens.Packs

PackWalkoutPageView {
    id: root
    bannerAssetView: show.card.banner
    playerImage: show.card.face.photo
    nameText: show.card.face.nameText
    overallText: show.card.face.ratingText
    positionTemplate: show.card.face.positionChip
    positionsContainer: show.card.face.positions
    cardNationalImage: show.card.flag
    cardLeagueImage: show.card.league
    cardClubImage: show.card.club
    duplicateTokenReward: show.gift
    packImage: show.pack
    bigFlagImage: show.flagHeader
    topLeagueImage: show.leagueHeader
    topClubImage: show.clubHeader
    rowFlagImage: show.rowFlag
    rowLeagueImage: show.rowLeague
    rowClubImage: show.rowClub
    barFlagImage: show.barFlag
    barLeagueImage: show.barLeague
    barClubImage: show.barClub
    director: show
    lights: show.lights
    footer: actions
    continueButton: actions.continueButton
    oneMoreButton: actions.oneMoreButton
    coin: forCoins
    money: forMoney
    skipTapCatcher: catcher

    transition: TransitionOverride { kind: TransitionOverride.Fade; inDuration: 0.12; outDuration: 0.2 }

    WalkoutStage { id: show; anchors.fill: parent }
    RevealFooter {
        id: actions
        PurchaseButton { id: forCoins; anchors.centerIn: parent }
        PurchaseButton { id: forMoney; kind: PriceButton.Money; anchors.centerIn: parent }
    }
    ButtonElement { id: catcher; sound: "none"; active: false; anchors.fill: parent }
}
