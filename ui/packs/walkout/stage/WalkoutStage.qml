pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common
import Screens.Packs

// The stage of the walkout, from the stadium at its back to the sparks in front. Everything hangs on the middle of the
// screen; only the crowd stands on its lower edge.
PackWalkoutDirector {
    id: root
    readonly property alias lights: tones
    readonly property alias pack: packPicture
    readonly property alias card: playerCard
    readonly property alias gift: worth
    readonly property alias flagHeader: flagSign
    readonly property alias leagueHeader: leagueSign
    readonly property alias clubHeader: clubSign
    readonly property alias rowFlag: rowFlagPicture
    readonly property alias rowLeague: rowLeaguePicture
    readonly property alias rowClub: rowClubPicture
    readonly property alias barFlag: barFlagPicture
    readonly property alias barLeague: barLeaguePicture
    readonly property alias barClub: barClubPicture

    readonly property bool isAnswered: realPlace.active && realPlace.opacity > 0 || giftCard.active && giftCard.opacity > 0
    readonly property real cardY: 140

    charge: chargeBeat
    shatter: shatterBeatParts
    attributes: attributeBeat
    reveal: revealBeatParts
    ribbons: ribbonBeat
    cardRoot: cardPlace
    hall: questionHall

    // The air around what is shown above the card.
    component HeaderPool: SoftLight { width: 1500; height: 1250; color: Qt.alpha(tones.question, 0.55); anchors.centerIn: parent }
    component Middle: Item { x: root.width / 2; y: root.height / 2 }

    WalkoutColors { id: tones }

    WalkoutGround { anchors.fill: parent; air: tones.veil; beams: Qt.tint(tones.question, Qt.alpha(tones.halo, 0.25)); phones: [tones.halo, tones.second, tones.core] }
    WalkoutGround { id: questionHall; anchors.fill: parent; visible: !root.isAnswered; air: tones.questionVeil; beams: tones.question; phones: [tones.question, tones.halo, tones.question] }

    Middle {
        PackHalo { id: packAir; x: -width / 2; y: 40 - height / 2 }
        LightRays { id: headerRays; width: 2300; height: 2300; x: -width / 2; y: -1020 - height / 2; count: 30; thickness: 0.42; softness: 1; color: Qt.alpha(tones.halo, 0.8) }
        SoftLight { id: headerLight; width: 1500; height: 1250; anchors { horizontalCenter: parent.left; verticalCenter: parent.top; verticalCenterOffset: -1020 } color: Qt.alpha(tones.core, 0.75) }
        LightFlare { id: headerFlare; width: 2700; height: 900; x: -width / 2; y: -1020 - height / 2; color: tones.core }

        SoftLight { id: screenLight; width: 2400; height: 3400; x: -width / 2; y: -height / 2; color: tones.halo }
        LightRays { id: crackRays; width: 3000; height: 3000; x: -width / 2; y: 40 - height / 2; count: 21; thickness: 0.7; softness: 1; color: tones.strand; halo: tones.circuit }
        SoftLight { id: coreBurst; width: 2000; height: 2300; x: -width / 2; y: 40 - height / 2; color: tones.halo; hot: true }
        SoftLight { id: coreLight; width: 2300; height: 2900; x: -width / 2; y: 40 - height / 2; color: tones.core; hot: true }

        LightRays {
            id: streamRays; width: 3200; height: 3200; x: -width / 2; y: root.cardY - height / 2; count: 23; thickness: 0.65
            softness: 1; color: Qt.alpha(tones.strand, 0.7); secondColor: Qt.alpha(tones.second, 0.5)
        }
        // It takes over from the light of the reveal: both at once would be slow without a graphics card.
        CardAura { colors: tones; x: -width / 2; y: root.cardY - height / 2; active: root.isAnswered && !flashLight.active; opacity: 1 - cardLight.opacity / 0.9 }
        SoftLight { id: cardLight; width: 2900; height: 3600; x: -width / 2; y: root.cardY - height / 2; color: tones.halo; hot: true }
        VisualElement {
            id: ringLight
            width: 1900
            height: 1900
            x: -width / 2
            y: root.cardY - height / 2
            OutlineTraceGraphic { anchors.fill: parent; cornerRadius: width / 2; loopIntensity: 1; glowWidth: 190; coreWidth: 46; glowColor: Qt.alpha(tones.strand, 0.6); coreColor: tones.core }
        }
        HelixRibbonGraphic {
            id: ribbonsBehind; width: 1800; height: 3000; x: -width / 2; y: root.cardY - height / 2; flare: 230
            hazeColor: Qt.alpha(tones.haze, 0.3); strandGlowColor: Qt.alpha(tones.strand, 0.6); strandColor: tones.core
        }
        SoftLight { id: flashLight; width: 4200; height: 5400; x: -width / 2; y: root.cardY - height / 2; color: tones.halo }
    }

    Fans { light: Qt.darker(tones.halo, 2.4); anchors { bottom: parent.bottom; bottomMargin: (root.height < 3400 ? -220 : 0) + 60 * flashLight.opacity - 60 } }

    Middle {
        // Behind the card, or they would glitter on the player's face.
        Item {
            id: ribbonSparkles
            y: root.cardY
            Repeater {
                model: 2
                WalkoutParticles {
                    kind: WalkoutParticles.Glints; width: 130; height: 130; x: -width / 2; y: -height / 2; depth: 0.8; size: 100
                    speed: 120; gravity: 120; life: 0.9; colors: [tones.core, tones.strand]
                }
            }
        }
        VisualElement {
            id: cardPlace
            width: 1000
            height: 1429
            x: -width / 2
            y: root.cardY - height / 2
            ImageElement {
                id: rimLight; source: ":/walkout/rim-" + tones.name + ".svg"; hidden: Qt.rect(0.25, 0.22, 0.5, 0.44)
                width: 1000 * 600 / 420; height: 1429 * 780 / 600; anchors.centerIn: parent
            }
            GroupElement {
                id: darkCard
                anchors.fill: parent
                ImageElement { anchors.fill: parent; source: ":/walkout/dark-card.svg" }
                ImageElement { id: cardSheen; anchors.fill: parent; source: ":/walkout/sheen.svg" }
                GroupElement {
                    id: rowFlagSlot; width: 212; height: 212; x: 746 - width / 2; y: 1074 - height / 2
                    DissolvePicture { id: rowFlagPicture; waving: true; fit: ImageElement.Inside; anchors { fill: parent; margins: 26 } }
                }
                GroupElement {
                    id: rowLeagueSlot; width: 212; height: 212; x: 500 - width / 2; y: 1074 - height / 2
                    ImageElement { id: rowLeaguePicture; fit: ImageElement.Inside; anchors { fill: parent; margins: 24 } }
                }
                GroupElement {
                    id: rowClubSlot; width: 212; height: 212; x: 254 - width / 2; y: 1074 - height / 2
                    ImageElement { id: rowClubPicture; fit: ImageElement.Inside; anchors { fill: parent; margins: 24 } }
                }
            }
            VisualElement { id: realPlace; anchors.fill: parent; WalkoutCard { id: playerCard; width: parent.width } }
            VisualElement {
                id: giftCard
                anchors.fill: parent
                ImageElement { anchors.fill: parent; source: ":/walkout/gift-card.svg" }
                RewardCurrencyElement {
                    id: worth
                    anchors.fill: parent
                    icon: art.picture
                    amountText: giftAmount
                    coinSprite: ":/prizes/coin.svg"
                    moneySprite: ":/prizes/money.svg"
                    tokenSprite: ":/prizes/token.svg"
                    PrizeArt { id: art; amount: giftAmount.text; width: 540; height: 540; anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 190 } }
                    Caption { id: giftAmount; size: 230; weight: Font.Black; edged: true; anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 690 } }
                    Caption { text: "این بازیکن را داشتی"; size: 84; weight: Font.Bold; anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 1040 } }
                }
            }
            LightFlare { id: cardGlint; width: 1700; height: 1500; color: tones.core; anchors.centerIn: parent }
            OutlineTraceGraphic { id: rimComet; anchors.fill: parent; isCard: true; glowWidth: 120; coreWidth: 30; flare: 240; glowColor: Qt.alpha(tones.circuit, 0.9); coreColor: tones.core }
        }

        SoftLight {
            id: coreLightBefore; width: coreLight.width; height: coreLight.height; x: coreLight.x; y: coreLight.y; color: tones.halo
            // White light that fades would turn grey over the dark card: its colour stays longer.
            SoftLight { anchors.fill: parent; color: tones.core; hot: true; opacity: Math.max(0, 1 - 2.5 * (1 - coreLightBefore.opacity)) }
        }
        GroupElement {
            id: flagPlace; width: 700; height: 525; x: -width / 2; y: -1020 - height / 2
            HeaderPool {}
            DissolvePicture { id: flagSign; anchors.fill: parent; waving: true; fit: ImageElement.Inside }
        }
        GroupElement {
            id: leaguePlace; width: 600; height: 600; x: -width / 2; y: -1020 - height / 2
            HeaderPool {}
            DissolvePicture { id: leagueSign; anchors.fill: parent; fit: ImageElement.Inside }
        }
        GroupElement { id: clubPlace; width: 640; height: 640; x: -width / 2; y: -1020 - height / 2; HeaderPool {} DissolvePicture { id: clubSign; anchors.fill: parent; fit: ImageElement.Inside } }

        LightFlare { id: barGlint; width: 2200; height: 520; x: -width / 2; y: 1170 - height / 2; color: tones.halo }
        GroupElement {
            id: barPlace
            width: 1060
            height: 250
            x: -width / 2
            y: 1170 - height / 2
            ImageElement { anchors.fill: parent; source: ":/walkout/bar.svg" }
            GroupElement {
                id: barFlagPlace; width: 190; height: 190; x: 830 - width / 2; y: 30
                DissolvePicture { id: barFlagPicture; waving: true; fit: ImageElement.Inside; anchors { fill: parent; margins: 20 } }
            }
            GroupElement {
                id: barLeaguePlace; width: 190; height: 190; x: 530 - width / 2; y: 30
                ImageElement { id: barLeaguePicture; fit: ImageElement.Inside; anchors { fill: parent; margins: 20 } }
            }
            GroupElement { id: barClubPlace; width: 190; height: 190; x: 230 - width / 2; y: 30; ImageElement { id: barClubPicture; fit: ImageElement.Inside; anchors { fill: parent; margins: 20 } } }
            OutlineTraceGraphic { id: barComet; anchors.fill: parent; cornerRadius: 98; glowWidth: 90; coreWidth: 22; flare: 200; glowColor: Qt.alpha(tones.circuit, 0.9); coreColor: tones.core }
        }

        VisualElement {
            id: packPlace
            width: 1000
            height: 1333
            x: -width / 2
            y: 40 - height / 2
            PackPicture { id: packPicture; anchors.fill: parent; source: ":/prizes/pack.svg"; fit: ImageElement.Inside }
            CircuitTraceGraphic {
                id: circuits
                anchors.fill: parent
                glowColor: Qt.alpha(tones.circuit, 0.9)
                coreColor: tones.core
                glowWidth: 64
                coreWidth: 17
                cover: 0.8
                lines: {
                    // From the edge to the shield, then around the shield from its tip to its crown; all of it on both sides.
                    const ways = [
                        [[0.1, 0.69], [0.15, 0.69], [0.195, 0.645], [0.252, 0.645], 0.05, 0.6],
                        [[0.1, 0.51], [0.14, 0.51], [0.17, 0.545], [0.252, 0.545], 0.15, 0.62],
                        [[0.1, 0.32], [0.16, 0.32], [0.205, 0.365], [0.252, 0.4], 0.1, 0.66],
                        [[0.15, 0.88], [0.15, 0.81], [0.21, 0.775], [0.27, 0.752], 0, 0.55],
                        [[0.38, 0.88], [0.38, 0.83], [0.43, 0.8], [0.43, 0.766], 0.2, 0.6],
                        [[0.14, 0.11], [0.14, 0.19], [0.23, 0.245], [0.31, 0.303], 0.08, 0.6],
                        [[0.37, 0.11], [0.37, 0.17], [0.42, 0.21], [0.44, 0.253], 0.22, 0.62],
                        [[0.5, 0.225], [0.31, 0.303], [0.252, 0.35], [0.252, 0.755], [0.38, 0.758], [0.5, 0.79], 0.5, 1.12]
                    ]
                    const lines = []
                    for (const way of ways)
                        for (const side of [0, 1])
                            lines.push({ points: way.slice(0, -2).map(p => Qt.point(side ? 1 - p[0] : p[0], p[1])), from: way[way.length - 2], to: way[way.length - 1] })
                    return lines
                }
            }
        }
        Item { id: pieces; y: 40; Repeater { model: 21; ShardGraphic {} } }
        PackShatterEffect {
            id: breaking; area: packPlace; shards: pieces; visibleRect: Qt.rect(0.07, 0.015, 0.86, 0.97)
            width: 1000; height: 1333; x: -width / 2; y: 40 - height / 2; edgeColor: Qt.alpha(tones.circuit, 0.9)
            edgeCore: tones.core
        }

        HelixRibbonGraphic {
            id: ribbonsBefore; front: true; width: 1800; height: 3000; x: -width / 2; y: root.cardY - height / 2; flare: 230
            hazeColor: Qt.alpha(tones.haze, 0.3); strandGlowColor: Qt.alpha(tones.strand, 0.6); strandColor: tones.core
        }

        WalkoutParticles {
            id: crackSparks; width: 500; height: 600; x: -width / 2; y: 40 - height / 2; depth: 0.7; burst: 60; size: 40
            speed: 900; life: 0.45; colors: [tones.core, tones.halo, tones.question]
        }
        WalkoutParticles {
            id: foil; kind: WalkoutParticles.Shreds; width: 700; height: 1000; x: -width / 2; y: 40 - height / 2; burst: 46
            size: 38; speed: 3600; life: 1.4; gravity: 900; colors: [tones.question, tones.halo, tones.circuit]
        }
        WalkoutParticles {
            id: cinders; width: 1000; height: 1350; x: -width / 2; y: root.cardY - height / 2; burst: 130; size: 44; speed: 2900
            life: 1.1; gravity: 260; colors: [tones.core, tones.halo, tones.circuit, tones.question]
        }
        WalkoutParticles {
            id: headerSparkles; kind: WalkoutParticles.Glints; width: 1000; height: 820
            anchors { horizontalCenter: parent.left; verticalCenter: parent.top; verticalCenterOffset: -1020 }
            burst: 8; rate: 26; spell: 0.5; size: 120; speed: 60; life: 0.9; colors: [tones.core, tones.halo]
        }
        WalkoutParticles {
            id: orbitGlints; kind: WalkoutParticles.Glints; width: 1160; height: 1560; x: -width / 2; y: root.cardY - height / 2
            burst: 10; rate: 34; spell: 0.6; size: 120; speed: 40; life: 0.9; colors: [tones.core, tones.halo]
        }
        WalkoutParticles {
            id: clubFire; width: 900; height: 1300; x: -width / 2; y: root.cardY - height / 2; depth: 0.1; burst: 70; size: 40
            speed: 1900; life: 0.9; gravity: 500; colors: [tones.core, tones.halo]
        }
        WalkoutParticles {
            id: warmStreaks; kind: WalkoutParticles.Streaks; width: 1050; height: 1480
            x: -width / 2; y: root.cardY - height / 2; size: 22; speed: 4200; life: 0.45; colors: [tones.core, tones.halo]
        }
        WalkoutParticles {
            id: coldStreaks; kind: WalkoutParticles.Streaks; width: 1050; height: 1480
            x: -width / 2; y: root.cardY - height / 2; size: 20; speed: 3600; life: 0.45; colors: [tones.second, tones.question]
        }
        WalkoutParticles {
            id: burstSparks; width: 1150; height: 1550; x: -width / 2; y: root.cardY - height / 2; burst: 190; size: 52
            speed: 2900; life: 1.3; gravity: 420; colors: [tones.core, tones.halo, tones.strand]
        }
    }

    PackChargeBeat { id: chargeBeat; packRoot: packPlace; packHalo: packAir; traces: circuits; haloColor: Qt.alpha(tones.question, 0.7); chargedHaloColor: Qt.alpha(tones.halo, 0.9) }
    PackShatterBeat {
        id: shatterBeatParts
        chargedHaloAlpha: 0.9
        packRoot: packPlace
        packImage: packPicture
        packHalo: packAir
        traces: circuits
        shatter: breaking
        coreGlow: coreLight
        coreVeil: coreLightBefore
        coreFlash: coreBurst
        rays: crackRays
        screenGlow: screenLight
        sparks: crackSparks
        debris: foil
        embers: cinders
        cardRoot: cardPlace
        blackCard: darkCard
        cardHalo: cardLight
        rimGlow: rimLight
    }
    AttributeRevealBeat {
        id: attributeBeat
        bigFlag: flagPlace
        bigFlagImage: flagSign
        topLeague: leaguePlace
        topLeagueImage: leagueSign
        topClub: clubPlace
        topClubImage: clubSign
        headerGlow: headerLight
        nationalityRays: headerRays
        nationalityFlare: headerFlare
        flagSparkles: headerSparkles
        rowFlag: rowFlagSlot
        rowLeague: rowLeagueSlot
        rowClub: rowClubSlot
        sheen: cardSheen
        rimGlow: rimLight
        rimTrace: rimComet
        cardFlare: cardGlint
        orbitSparkles: orbitGlints
        clubSparks: clubFire
        bar: barPlace
        barTrace: barComet
        barFlare: barGlint
        barFlagSlot: barFlagPlace
        barLeagueSlot: barLeaguePlace
        barClubSlot: barClubPlace
    }
    CardRevealBeat {
        id: revealBeatParts
        streakRate: Qt.point(140, 560)
        cardRoot: cardPlace
        blackCard: darkCard
        realCard: realPlace
        duplicateCard: giftCard
        barGroup: barPlace
        buildRays: streamRays
        cardHalo: cardLight
        rimGlow: rimLight
        screenGlow: screenLight
        revealGlow: ringLight
        revealFlash: flashLight
        goldStreaks: warmStreaks
        violetStreaks: coldStreaks
        revealBurst: burstSparks
    }
    RibbonBeat { id: ribbonBeat; backRibbons: ribbonsBehind; frontRibbons: ribbonsBefore; headSparkles: ribbonSparkles; cardRoot: cardPlace }
}
