pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common
import Screens.Match

// What a goal puts over the page: lights behind, the scorer's card, the word for it, and paper in the air.
GroupElement {
    id: stage
    readonly property alias overlay: goal
    readonly property alias flash: flashLight
    readonly property alias shockwave: wave
    readonly property alias darkness: night
    readonly property alias popupRoot: popup
    readonly property alias cardRoot: card
    readonly property alias messageRoot: word
    readonly property alias rays: fan
    readonly property alias leftBeam: beamLeft
    readonly property alias rightBeam: beamRight
    readonly property alias sparks: sparkField
    readonly property alias embers: emberField
    readonly property alias tickerTape: tape
    property color glow: Theme.gold
    property real shine: -0.3
    property real headerHeight: 438
    readonly property bool isOurs: goal.isPlayerTeam
    readonly property real middle: Math.min(2210, height * 0.567)
    blocksInput: true

    GoalOverlay {
        id: goal
        root: stage
        scorerText: face.nameText
        photoImage: face.photo
        ratingText: face.ratingText
        banner: frame
        captainBadge: armband
        positionTemplate: face.positionChip
        positionContainer: face.positions
        clubLogoImage: club.picture
        flagImage: flag.picture
        leagueLogoImage: league.picture
        defaultPhotoSprite: ":/cards/player.svg"
        defaultBannerSprite: ":/cards/%1.svg"
        defaultClubLogoSprite: ":/club/logos/none.svg"
        defaultFlagSprite: ":/icons/flag.svg"
        defaultLeagueLogoSprite: ":/icons/trophy.svg"
    }

    component Beam: ImageElement {
        source: ":/matchday/beam.svg"
        width: 500
        height: 2000
        transformOrigin: Item.Top
        y: -80
    }
    component Disc: Item {
        property alias picture: image
        width: 222
        height: 222
        Flat { anchors.fill: parent; radius: width / 2; color: Theme.night; edge: 5; edgeTone: stage.isOurs ? Theme.gold : Theme.silver }
        ImageElement { id: image; width: 130; height: 130; fit: ImageElement.Inside; anchors.centerIn: parent }
    }

    Item {
        id: night
        anchors.fill: parent
        Rectangle { y: stage.headerHeight; width: parent.width; height: parent.height - y; color: Qt.alpha(stage.isOurs ? Theme.night : Theme.nightSoft, 0.9) }
        // Their goal is lit from far away.
        SoftLight { visible: !stage.isOurs; width: 2200; height: 2600; x: 900 - width / 2; y: stage.middle - height / 2; color: Qt.alpha(Theme.row, 0.4) }
    }
    LightRays {
        id: fan
        width: 3700
        height: 3700
        x: 900 - width / 2
        y: stage.middle - height / 2
        color: stage.glow
        halo: Qt.alpha(stage.glow, 0.9)
        count: 20
    }
    ImageElement { id: wave; source: ":/matchday/wave.svg"; tint: stage.glow; width: 900; height: 900; x: 900 - width / 2; y: stage.middle - height / 2 }
    Beam { id: beamLeft; x: 250 - width / 2 }
    Beam { id: beamRight; x: 1550 - width / 2 }
    SparkField { id: emberField; width: 1800; height: 1800; y: stage.middle - height / 2; kind: SparkField.Sparks; count: 90; size: 34; speed: 1100; life: 1.3; hollow: 0.3 }
    SparkField { id: sparkField; width: 1800; height: 1800; y: stage.middle - height / 2; kind: SparkField.Confetti; count: 150; size: 44; speed: 1700; life: 2.3; gravity: 900 }
    SparkField { id: tape; anchors.fill: parent; kind: SparkField.Rain; count: 110; size: 46; speed: 1100; life: 2.4 }

    Item {
        id: popup
        // Word, card and discs as one, smaller on a short phone.
        width: 1800
        height: 2800
        y: stage.middle - 1650 * fit
        readonly property real fit: stage.height < 3500 ? 0.82 : 1
        Item {
            id: fitted
            width: 1800
            height: parent.height
            transformOrigin: Item.Top
            scale: popup.fit
            Item {
                id: card
                width: stage.isOurs ? 1080 : 940
                height: width * 600 / 420
                anchors.horizontalCenter: parent.horizontalCenter
                y: 1650 - height / 2
                CardFace { id: face; width: parent.width; shines: stage.isOurs && stage.visible }
                CardBanner { id: frame; face: face; size: CardBanner.Large }
                // Without a scorer there is the ball.
                Binding { target: face.photo; property: "opacity"; value: goal.hasScorer ? 1 : 0 }
                Binding { target: face.ratingText; property: "opacity"; value: goal.hasScorer ? 1 : 0 }
                ImageElement {
                    visible: !goal.hasScorer
                    source: ":/heroes/ball.svg"
                    width: parent.width * 0.5
                    height: width
                    fit: ImageElement.Inside
                    anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: parent.width * 0.26 }
                }
                ImageElement { id: armband; source: ":/squad/armband.svg"; width: parent.width * 0.32; height: width * 116 / 150; rotation: -9; x: -width * 0.28; y: parent.width * 0.06 }
                Row {
                    visible: goal.hasScorer
                    spacing: 60
                    anchors { horizontalCenter: parent.horizontalCenter; top: parent.bottom; topMargin: 40 }
                    Disc { id: club }
                    Disc { id: flag }
                    Disc { id: league }
                }
            }
            Item {
                id: word
                width: 1420
                height: 640
                anchors.horizontalCenter: parent.horizontalCenter
                y: card.y - height + 90
                ResultWord {
                    visible: stage.isOurs
                    text: "گُـل!"
                    most: 1420
                    width: 1420
                    height: 960
                    rotation: -4
                    shine: 1 - stage.shine // from where reading starts
                    anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom }
                }
                Lettering {
                    visible: !stage.isOurs
                    text: "گل خوردیم"
                    metal: "steel"
                    size: 300
                    width: 1340
                    height: 460
                    fit: ImageElement.Inside
                    anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 60 }
                }
            }
        }
    }
    Rectangle { id: flashLight; anchors.fill: parent; color: stage.glow }
}
