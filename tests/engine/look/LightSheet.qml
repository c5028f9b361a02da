import QtQuick
import Engine

// Everything that shines, held still in one moment.
Item {
    id: sheet
    LayoutMirroring.enabled: true
    LayoutMirroring.childrenInherit: true
    Rectangle { anchors.fill: parent; color: Theme.night }
    HeroLight { anchors.horizontalCenter: parent.horizontalCenter; y: -200; width: 1900 }
    Plinth {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 760
        ImageElement { source: ":/prizes/cup-gold.svg"; fit: ImageElement.Inside; anchors.fill: parent }
    }
    SparkField {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 300
        width: 1800
        height: 900
        kind: SparkField.Sparks
        count: 90
        colors: [Theme.gold, Theme.accent]
        speed: 1300
        hollow: 300
        time: 0.6
    }
    SparkField { width: parent.width; height: 1800; kind: SparkField.Rain; count: 90; colors: [Theme.gold, Theme.pitchLight, Theme.info, Theme.magenta]; speed: 700; life: 3; streaming: true }
    Row {
        y: 1900
        spacing: 40
        SoftLight { width: 420; height: 420; color: Theme.accent }
        SoftLight { width: 420; height: 420; color: Theme.accent; hot: true }
        LightFlare { width: 420; height: 420 }
        LightRays { width: 420; height: 420; color: Theme.info; secondColor: Theme.magenta; softness: 1; count: 22 }
    }
    LightStrip {
        y: 2400
        width: parent.width
        height: 400
        color: Theme.accentDeep
        core: Theme.light
        points: [Qt.point(100, 60), Qt.point(500, 60), Qt.point(700, 300), Qt.point(1300, 300), Qt.point(1500, 80), Qt.point(1700, 80)]
    }
    LightStrip {
        y: 2650
        width: parent.width
        height: 400
        color: Theme.info
        core: Theme.light
        fading: true
        to: 0.8
        points: [Qt.point(100, 60), Qt.point(500, 60), Qt.point(700, 300), Qt.point(1300, 300), Qt.point(1500, 80), Qt.point(1700, 80)]
    }
    SparkField { y: 3000; width: parent.width; height: 700; kind: SparkField.Dust; count: 70; size: 30; speed: 60; life: 4; streaming: true; colors: [Theme.gold] }
    SparkField { y: 3000; width: parent.width; height: 700; kind: SparkField.Confetti; count: 80; time: 0.5; colors: [Theme.gold, Theme.pitchLight, Theme.info] }
    Fans { anchors.bottom: parent.bottom; light: Theme.accent }
}
