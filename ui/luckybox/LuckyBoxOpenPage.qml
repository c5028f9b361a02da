pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common
import Screens.Luckybox

LuckyBoxOpenPageView {
    id: root
    tapArea: touch
    tapPrompt: prompt
    tapCounterLine: counterLine
    tapDotsRow: dotsLine
    tapDots: dots
    tapDotTemplate: Component {
        LuckyBoxTapDot {
            fill: gold
            width: 76
            height: 76
            Flat { anchors.fill: parent; radius: 38; color: Qt.alpha(Theme.night, 0.75); edge: 5; edgeTone: Qt.alpha(Theme.light, 0.35) }
            Flat { id: gold; anchors { fill: parent; margins: 11 } radius: width / 2; color: Theme.gold }
        }
    }
    readyText: ready
    tapCounterText: counter
    tapCounterPreviousText: previous
    rewardCard: card
    rewardScroll: card.scroll
    rewardContent: card.content
    rewardItemTemplate: Component {
        CurrencyPrizeElement {
            image: prize.picture
            amountText: number
            width: 219
            height: 269
            ImageElement { source: ":/luckybox/tile.svg"; anchors.fill: parent }
            PrizeArt { id: prize; amount: number.text; width: 150; height: 150; y: 26; anchors.horizontalCenter: parent.horizontalCenter }
            Caption {
                id: number; size: 55; weight: Font.Black; width: 199; leastScale: 0.6; align: Text.AlignHCenter
                anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 12 }
            }
        }
    }
    packFallbackSprite: ":/prizes/pack.svg"
    rewardCardMinWidth: 640
    rewardCardMaxWidth: 906
    rewardCardPadding: 90
    continueButton: next
    laterButton: later

    readonly property bool isShort: height < 3500

    Rectangle { anchors.fill: parent; color: Theme.shade }
    TierHall {
        id: hall
        source: ":/luckybox/hall.svg"
        width: Math.max(parent.width, parent.height * 1800 / 3900)
        height: width * 3900 / 1800
        anchors.centerIn: parent
    }
    LuckyBoxTapArea { id: touch; anchors.fill: parent }

    // Hung on the screen's middle: on a longer phone only the hall grows.
    Item {
        id: scene
        width: 1800
        height: 3900
        anchors.centerIn: parent
        LayoutMirroring.enabled: false
        LayoutMirroring.childrenInherit: true

        SoftLight { id: glow; width: 2700; height: 2700; x: 900 - width / 2; y: 1480 - height / 2 }
        LightRays { id: raysBack; width: 3000; height: 3000; x: 900 - width / 2; y: 1450 - height / 2; count: 20; thickness: 0.45 }
        RingLight { id: wave; width: 2500; height: 2500; inner: 0.93; outer: 0.96; x: 900 - width / 2; y: 1480 - height / 2 }

        // The drum and the chest on it. Its own middle is the place that its motions count from.
        Item {
            id: stage
            x: 900
            y: 1724
            scale: 1.15
            transformOrigin: Item.TopLeft

            ImageElement { source: ":/luckybox/drum.svg"; width: 1500; height: 930; x: -750; y: 90 }
            ImageElement { id: ground; visible: chest.visible; source: ":/scenery/shade.svg"; width: 1150; height: 170; x: -width / 2; y: 236 - height / 2 }
            SoftLight { id: podiumGlow; hot: true; width: 1560; height: 330; x: -width / 2; y: 222 - height / 2 }
            RingLight { id: lipWave; width: 1640; height: 240; color: Theme.shine; inner: 0.78; outer: 0.9; x: -width / 2; y: 202 - height / 2 }
            Item {
                id: stars
                BoxStar {}
                BoxStar {}
                BoxStar {}
                BoxStar {}
                BoxStar {}
            }
            Item {
                id: chest
                width: 998.4
                height: 998.4
                x: -width / 2
                y: 319 - height
                ImageElement { id: chestImage; anchors.fill: parent }
                SweepLight { id: chestShine; thickness: 0.2; anchors.fill: parent }
                Item {
                    id: leak
                    width: 1500
                    height: 182
                    x: (chest.width - width) / 2
                    Item {
                        width: 900
                        height: 450
                        clip: true
                        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.verticalCenter }
                        LightRays { width: 900; height: 900; count: 17; thickness: 0.5; color: Theme.goldLight; opacity: 0.8 }
                    }
                    SoftLight { anchors.fill: parent; color: Theme.gold }
                    SoftLight { width: 1040; height: 76; color: Theme.shine; anchors.centerIn: parent }
                    SoftLight { width: 1300; height: 30; color: Theme.light; anchors.centerIn: parent }
                }
                Item {
                    id: latches
                    LightFlare { width: 460; height: 460; x: 236 - width / 2; color: Theme.shine }
                    LightFlare { width: 460; height: 460; x: 762 - width / 2; color: Theme.shine }
                }
            }
            LightRays { id: raysFront; width: 1700; height: 1700; count: 16; thickness: 0.4 }
            SoftLight { id: flash; width: 3000; height: 3000; hot: true; x: -width / 2; y: -180 - height / 2 }
            Item {
                id: flyStar
                width: 256
                height: 256
                SoftLight { width: 620; height: 620; color: Qt.alpha(Theme.accent, 0.75); anchors.centerIn: parent }
                ImageElement { source: ":/luckybox/star.svg"; anchors.fill: parent }
            }
            Item {
                id: ripple
                Item {
                    id: rings
                    RingLight {}
                    RingLight {}
                }
                SoftLight { id: dot; width: 130; height: 130; x: -65; y: -65; hot: true }
            }
        }
        ImageElement { id: whiteout; source: ":/luckybox/burst.svg"; width: 4700; height: 4700; x: 900 - width / 2; y: 1500 - height / 2 }
        SoftLight { id: screenFlash; width: 3400; height: 5200; x: 900 - width / 2; y: 1700 - height / 2 }
        PrizePlate { id: card; x: 900 - width / 2; y: 1520 - height / 2 }
        LuckyBoxSparks { id: sparks; anchors.fill: parent; particles: 160; minSize: 36; maxSize: 96 }
    }

    ImageElement { id: fans; source: ":/scenery/fans.svg"; width: parent.width; height: width * 760 / 1800; anchors { bottom: parent.bottom; bottomMargin: root.isShort ? -220 : -90 } }
    GroupElement {
        id: hud
        anchors.fill: scene
        VisualElement {
            id: prompt
            width: parent.width
            height: 300
            y: 2995
            VisualElement {
                id: counterLine
                width: parent.width
                height: 130
                clip: true
                Caption { id: previous; size: Theme.title; weight: Font.Black; width: parent.width; height: parent.height; align: Text.AlignHCenter }
                Caption { id: counter; size: Theme.title; weight: Font.Black; width: parent.width; height: parent.height; align: Text.AlignHCenter }
            }
            VisualElement {
                id: dotsLine
                width: dots.width
                height: 76
                anchors { horizontalCenter: parent.horizontalCenter; top: counterLine.bottom; topMargin: 46 }
                Row { id: dots; spacing: 36 }
            }
            Caption { id: ready; size: 104; weight: Font.Black; color: Theme.gold; align: Text.AlignHCenter; width: 1700; leastScale: 0.7; y: 10; anchors.horizontalCenter: parent.horizontalCenter }
        }
    }
    Rectangle {
        // The button stands on calm ground.
        visible: next.visible
        opacity: next.opacity
        width: parent.width
        height: 760
        anchors.bottom: parent.bottom
        gradient: Gradient {
            GradientStop { position: 0; color: Qt.alpha(Theme.night, 0) }
            GradientStop { position: 0.6; color: Qt.alpha(Theme.night, 0.8) }
            GradientStop { position: 1; color: Qt.alpha(Theme.night, 0.94) }
        }
    }
    MainButton {
        id: next
        caption: "ادامه"
        size: 80
        height: 190
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.margin; bottomMargin: 110 }
    }
    SecondaryButton { id: later; caption: "بعداً"; width: 640; height: 172; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 120 } }

    LuckyBoxOpenAnimator {
        view: root
        stage: stage
        background: hall
        fans: fans
        chestRoot: chest
        chestImage: chestImage
        chestShine: chestShine
        ground: ground
        glow: glow
        podiumGlow: podiumGlow
        starSlots: stars
        flyStar: flyStar
        ripple: ripple
        rippleRings: rings
        rippleDot: dot
        flash: flash
        screenFlash: screenFlash
        wave: wave
        lipWave: lipWave
        sparks: sparks
        readyLine: ready
        counter: counter
        counterPrevious: previous
        hud: hud
        leak: leak
        latchGlints: latches
        raysBack: raysBack
        raysFront: raysFront
        whiteout: whiteout
        rewardCard: card
        cardShine: card.shine
        continueButton: next
        // They have to come out from behind a chest a thousand units wide.
        landCount: 30
        landSpeed: 1400
        fizzleCount: 28
        fizzleSpeed: 1400
        fizzleColor: Theme.goldLight
    }
}
