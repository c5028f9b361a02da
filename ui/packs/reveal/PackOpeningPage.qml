pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Foundation
import Screens.Common
import Screens.Packs

PackOpeningPageView {
    id: root
    // The card's middle, halfway between the words and the footer on every phone.
    readonly property real cardY: height * 0.474 - stage.height / 2

    bannerAssetView: banner
    playerImage: face.photo
    nameText: face.nameText
    overallText: face.ratingText
    positionTemplate: face.positionChip
    positionsContainer: face.positions
    cardNationalImage: cardFlag
    cardLeagueImage: cardLeague
    cardClubImage: cardClub
    topNationalImage: topFlag
    topLeagueImage: topLeague
    topClubImage: topClub
    blackNationalImage: blackFlag.picture
    blackLeagueImage: blackLeague.picture
    blackClubImage: blackClub.picture
    duplicateTokenReward: reward
    footer: actions
    continueButton: actions.continueButton
    oneMoreButton: actions.oneMoreButton
    coin: forCoins
    money: forMoney
    skipTapCatcher: catcher
    animator: show
    background: ground
    backgroundSprite: ":/scenery/reveal.svg"

    transition: TransitionOverride { kind: TransitionOverride.Fade; inDuration: 0.12; outDuration: 0.2 }

    // One of the three places on the card's back.
    component Socket: Item {
        id: socket
        readonly property alias emblem: mark
        readonly property alias picture: sign
        width: 260
        height: 260
        Flat { anchors.fill: parent; radius: width / 2; color: Qt.alpha(Theme.night, 0.6); edge: 5; edgeTone: Qt.alpha(Theme.info, 0.4) }
        GroupElement {
            id: mark
            anchors.fill: parent
            SoftLight { anchors.centerIn: parent; width: 460; height: width; color: Qt.alpha(Theme.info, 0.5) }
            ImageElement { id: sign; fit: ImageElement.Inside; anchors { fill: parent; margins: 36 } }
        }
    }
    // A large emblem bursts into sight.
    component Burst: GroupElement {
        id: burst
        anchors.centerIn: parent
        width: 900
        height: 900
        onActiveChanged: if (active) sparks.play()
        SparkField {
            id: sparks; anchors.centerIn: parent; width: 100; height: 100; count: 90
            colors: [Theme.light, Theme.levelLight, Theme.goldLight]; size: 56; speed: 1900; life: 0.7; hollow: 260; gravity: 0
        }
    }
    component TopEmblem: GroupElement {
        anchors.centerIn: parent
        width: 760
        height: 760
    }

    PackOpeningAnimator {
        id: show
        anchors.fill: parent
        blackCard: back
        card: joined
        duplicateCard: worth
        cardContainer: front
        topNational: nation
        topLeague: league
        topClub: club
        blackNational: blackFlag.emblem
        blackLeague: blackLeague.emblem
        blackClub: blackClub.emblem
        nationalVfx: nationBurst
        leagueVfx: leagueBurst
        clubVfx: clubBurst
        cardBreakVfx: breaking
        backgroundBlur: colouring
        goldColor: Theme.ray
        silverColor: Theme.silver
        bronzeColor: Theme.bronze

        // Drawn behind the ground from the start, so that no beat has to wait for its picture.
        ImageElement { source: ":/cards/dark.svg"; width: stage.width; height: stage.height }
        ImageElement { source: ":/cards/shadow.svg"; width: stage.width; height: stage.height }
        BackgroundBlur {
            id: colouring
            anchors.fill: parent
            source: ground
            soft: coloured
            ImageElement { id: ground; anchors.fill: parent }
            ImageElement { id: coloured; tint: show.tierColor; opacity: 0; anchors.fill: parent }
        }
        LightRays {
            width: 3400
            height: width
            anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: stage.verticalCenter }
            color: Qt.alpha(Theme.light, 0.16)
            count: 16
            thickness: 0.36
            turning: 5
        }
        // Not among the words: a speck beside a Persian letter reads as its dot.
        SparkField {
            kind: SparkField.Dust
            anchors { fill: parent; topMargin: root.cardY; bottomMargin: 420 }
            streaming: true; count: 32; colors: [Theme.light, Theme.shine]; size: 40; speed: 60; life: 7
        }
        ImageElement { source: ":/scenery/shade.svg"; width: 960; height: 190; anchors { horizontalCenter: stage.horizontalCenter; top: stage.bottom; topMargin: 30 } }
        Item {
            id: stage
            width: 1300
            height: width * 600 / 420
            x: (parent.width - width) / 2
            y: root.cardY

            GroupElement {
                id: breaking
                anchors.centerIn: parent
                width: 100
                height: 100
                onActiveChanged: {
                    if (!active)
                        return;
                    shards.play();
                    glitter.play();
                    flash.restart();
                }
                SparkField {
                    id: shards; anchors.fill: parent; count: 160
                    colors: [show.tierColor, Qt.lighter(show.tierColor, 1.4), Theme.light]; size: 84; speed: 3000; life: 1.3
                    hollow: 420; gravity: 500
                }
                SparkField {
                    id: glitter; kind: SparkField.Confetti; anchors.fill: parent; count: 46
                    colors: [show.tierColor, Qt.lighter(show.tierColor, 1.3), Qt.darker(show.tierColor, 1.5), Theme.light]
                    size: 62; speed: 2700; life: 1.5; hollow: 380; gravity: 1500
                }
            }
            GroupElement {
                id: back
                anchors.fill: parent
                ImageElement { source: ":/cards/shadow.svg"; hidden: Qt.rect(0.1, 0.1, 0.8, 0.68); anchors.fill: parent }
                ImageElement { source: ":/cards/dark.svg"; anchors.fill: parent }
                Row {
                    spacing: 60
                    anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 330 }
                    Socket { id: blackFlag }
                    Socket { id: blackLeague }
                    Socket { id: blackClub }
                }
            }
            Item {
                id: front
                anchors.fill: parent
                GroupElement {
                    id: joined
                    anchors.fill: parent
                    Caption {
                        text: "به تیم تو پیوست!"
                        size: Theme.hero
                        weight: Font.Black
                        color: Theme.shine
                        edged: true
                        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.top; verticalCenterOffset: (80 - root.cardY) / 2 }
                    }
                    SoftLight { anchors.centerIn: parent; width: 2500; height: 2900; color: Qt.alpha(show.tierColor, 0.55) }
                    CardFace { id: face; anchors.fill: parent; shines: true }
                    CardBanner { id: banner; face: face; size: BannerAssetView.Large }
                    Column {
                        spacing: 30
                        anchors { left: parent.left; leftMargin: 206; top: parent.top; topMargin: 440 }
                        ImageElement { id: cardFlag; fit: ImageElement.Inside; width: 220; height: 160 }
                        ImageElement { id: cardLeague; fit: ImageElement.Inside; width: 220; height: 190 }
                        ImageElement { id: cardClub; fit: ImageElement.Inside; width: 220; height: 190 }
                    }
                }
                GroupElement {
                    id: worth
                    anchors.fill: parent
                    Column {
                        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.top; verticalCenterOffset: (80 - root.cardY) / 2 }
                        Caption { text: "این بازیکن را داشتی"; size: 112; weight: Font.Black; edged: true; anchors.horizontalCenter: parent.horizontalCenter }
                        Caption { text: "به‌جایش این مال توست"; size: Theme.heading; color: Theme.textOnBlue; anchors.horizontalCenter: parent.horizontalCenter }
                    }
                    ImageElement { source: ":/cards/shadow.svg"; hidden: Qt.rect(0.1, 0.1, 0.8, 0.68); anchors.fill: parent }
                    ImageElement { source: ":/cards/dark.svg"; anchors.fill: parent }
                    RewardCurrencyElement {
                        id: reward
                        anchors.fill: parent
                        icon: art.picture
                        amountText: amount
                        coinSprite: ":/prizes/coin.svg"
                        moneySprite: ":/prizes/money.svg"
                        tokenSprite: ":/prizes/token.svg"
                        PrizeArt { id: art; amount: amount.text; width: 1120; height: 1120; anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 160 } }
                        Caption { id: amount; size: 320; weight: Font.Black; edged: true; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 270 } }
                    }
                }
            }
            Burst { id: nationBurst }
            Burst { id: leagueBurst }
            Burst { id: clubBurst }
            TopEmblem {
                id: nation
                SoftLight { anchors.centerIn: parent; width: 1500; height: 1300; color: Qt.alpha(Theme.light, 0.5) }
                Flat { anchors { fill: topFlag; margins: -14 } radius: 26; color: Theme.text }
                ImageElement { id: topFlag; width: parent.width; height: width * 3 / 4; anchors.centerIn: parent }
            }
            TopEmblem {
                id: league
                // The logo is a white drawing: it needs the night behind it.
                SoftLight { anchors.centerIn: parent; width: 1500; height: 1500; color: Qt.alpha(Theme.info, 0.6) }
                PlateElement { anchors.fill: parent; radius: 150; tone: Theme.frame; toneDeep: Theme.night; rim: 0.9 }
                ImageElement { id: topLeague; fit: ImageElement.Inside; anchors { fill: parent; margins: 90 } }
            }
            TopEmblem {
                id: club
                SoftLight { anchors.centerIn: parent; width: 1500; height: 1500; color: Qt.alpha(Theme.light, 0.5) }
                ImageElement { id: topClub; fit: ImageElement.Inside; anchors.fill: parent }
            }
        }
        // White covers the moment in which one card takes the place of the other, and the way into this page.
        Rectangle {
            id: white
            anchors.fill: parent
            color: Theme.light
            opacity: 0
            visible: opacity > 0
            NumberAnimation { id: flash; target: white; property: "opacity"; from: 1; to: 0; duration: 320; easing.type: Easing.OutQuad }
        }
    }
    onVisibleChanged: if (visible) flash.restart()

    RevealFooter {
        id: actions
        PurchaseButton { id: forCoins; anchors.centerIn: parent }
        PurchaseButton { id: forMoney; kind: PriceButton.Money; anchors.centerIn: parent }
    }
    ButtonElement { id: catcher; sound: "none"; active: false; anchors.fill: parent }
}
