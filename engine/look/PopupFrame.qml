import QtQuick
import Engine

// The body of a popup. Its hero, a picture of what it is about, stands in the light on the upper edge; on short screens only
// the hero shrinks. Both together are in the middle when the frame is centred.
Panel {
    id: root
    property alias title: heading.text
    property alias titleCaption: heading
    property alias closeButton: close
    property alias closable: close.active
    property string hero
    property real heroSize: 760
    // How much of the hero lies within the frame.
    property real heroSink: 0.22
    property color heroLight: Theme.ray
    // Its width in heights.
    property real heroShape: 1
    // For a hero that is more than a picture: it lies over the picture's place.
    property alias heroContent: extra.data
    property string icon
    default property alias inner: body.data

    readonly property bool hasHero: hero !== "" || extra.children.length > 0
    readonly property real heroHeight: {
        if (!hasHero)
            return 0;
        const room = (parent ? parent.height : 3900) / 2 - (body.childrenRect.height + titleRoom + Theme.margin) / 2 - Theme.space;
        return Math.max(400, Math.min(heroSize, room / (heroSink / 2 + 0.58 * (1 - heroSink))));
    }
    readonly property real rise: heroHeight * (1 - heroSink)
    readonly property real titleRoom: heading.text || root.icon ? 190 : Theme.margin
    readonly property real titleHeight: heroHeight * heroSink + titleRoom

    width: 1600
    height: titleHeight + body.childrenRect.height + Theme.margin + 8
    radius: 64
    tone: Theme.frame
    toneDeep: Theme.frameDeep
    depth: 14
    blocksInput: true
    anchors.verticalCenterOffset: rise * 0.42

    behind: Item {
        visible: root.hasHero
        anchors.horizontalCenter: parent.horizontalCenter
        y: -root.rise * 0.45
        opacity: stage.opacity
        HeroLight { anchors.centerIn: parent; width: 2500; color: root.heroLight }
    }
    SoftLight {
        visible: root.hasHero
        anchors.horizontalCenter: parent.horizontalCenter
        width: 1100
        height: root.titleHeight * 1.4
        y: -height * 0.2
        color: Qt.alpha(root.heroLight, 0.16)
    }
    Item {
        id: stage
        width: height * root.heroShape
        height: root.heroHeight
        anchors.horizontalCenter: parent.horizontalCenter
        y: -root.rise
        ImageElement { source: root.hero; fit: ImageElement.Inside; anchors.fill: parent }
        Item { id: extra; anchors.fill: parent }
        // It follows its frame with a small leap.
        transform: [
            Scale { id: growth; origin { x: stage.width / 2; y: stage.height } yScale: xScale },
            Translate { id: lift }
        ]
        onVisibleChanged: if (visible) leap.restart()
        SequentialAnimation {
            id: leap
            PropertyAction { target: stage; property: "opacity"; value: 0 }
            PropertyAction { target: growth; property: "xScale"; value: 0.8 }
            PropertyAction { target: lift; property: "y"; value: 60 }
            PauseAnimation { duration: 80 }
            ParallelAnimation {
                NumberAnimation { target: stage; property: "opacity"; to: 1; duration: 120 }
                NumberAnimation { target: growth; property: "xScale"; to: 1; duration: 300; easing.type: Easing.OutBack }
                NumberAnimation { target: lift; property: "y"; to: 0; duration: 300; easing.type: Easing.OutBack }
            }
        }
    }
    Row {
        height: root.titleRoom
        y: root.heroHeight * root.heroSink
        spacing: Theme.gap
        anchors.horizontalCenter: parent.horizontalCenter
        Icon { visible: root.icon !== ""; name: root.icon; tint: Theme.accent; size: 96; anchors.verticalCenter: parent.verticalCenter }
        Caption { id: heading; size: 96; weight: Font.Black; leastScale: 0.6; width: Math.min(implicitWidth, root.width - 2 * 200); anchors.verticalCenter: parent.verticalCenter }
    }
    IconButton {
        id: close
        symbol: "close"
        active: false
        symbolSize: 56
        anchors { left: parent.left; top: parent.top; margins: 34 }
    }
    Item {
        id: body
        anchors { left: parent.left; right: parent.right; top: parent.top; topMargin: root.titleHeight; leftMargin: 72; rightMargin: 72 }
        height: childrenRect.height
    }
}
