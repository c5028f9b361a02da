pragma ComponentBehavior: Bound
import QtQuick
import Engine

// The assistant has taken over: he stands on the pitch, arrows run along the light board, and the bar tells how far he is.
GroupElement {
    id: root
    property real value: 0
    property real boardY: 438
    property real sheetY: 1751
    property real footHeight: 268

    Row {
        id: arrows
        y: root.boardY + 61 - height / 2
        spacing: 60
        anchors.horizontalCenter: parent.horizontalCenter
        property real wave
        NumberAnimation { target: arrows; property: "wave"; running: root.visible; from: 0; to: 15; duration: 1500; loops: Animation.Infinite }
        Repeater {
            model: 15
            Icon {
                required property int index
                readonly property real behind: (arrows.wave - index + 15) % 15
                name: "forward"
                size: 60
                rotation: 180
                tint: Theme.accent
                opacity: Math.max(0.12, 1 - behind / 5)
            }
        }
    }
    Item {
        clip: true
        y: root.boardY + 122
        width: parent.width
        height: root.sheetY - y
        Glow { radius: 300; color: Theme.pitchLight; strength: 0.35; spread: 300; drop: 0; hollow: false; anchors { fill: coach; margins: -100 } }
        ImageElement { id: coach; source: ":/coach/upper.svg"; width: 830; height: width * 790 / 640; anchors { left: parent.left; leftMargin: 90; top: parent.top; topMargin: 190 } }
        Item {
            id: bubble
            width: 850
            height: 430
            anchors { right: parent.right; rightMargin: 70; top: parent.top; topMargin: 250 }
            Glow { radius: 60; strength: 0.45 }
            Rectangle {
                width: 92
                height: 92
                rotation: 45
                color: Theme.text
                anchors { horizontalCenter: parent.left; horizontalCenterOffset: -18; verticalCenter: parent.verticalCenter; verticalCenterOffset: 40 }
            }
            PlateElement { anchors.fill: parent; radius: 60; tone: Theme.light; toneDeep: Theme.silver; rim: 0.4 }
            Column {
                spacing: 14
                anchors { left: parent.left; right: parent.right; margins: 64; verticalCenter: parent.verticalCenter }
                Caption { text: "بازی با من!"; size: Theme.title; weight: Font.Black; color: Theme.night; width: parent.width }
                Caption { text: "تو فقط منتظر نتیجه باش."; size: Theme.body; color: Theme.frame; width: parent.width; leastScale: 0.7 }
            }
        }
    }
    GroupElement {
        blocksInput: true
        width: parent.width
        height: root.footHeight
        anchors.bottom: parent.bottom
        PlateElement { anchors.fill: parent; tone: Theme.surface; toneDeep: Theme.surfaceLow; rim: 0.2 }
        Icon { id: sign; name: "forward"; rotation: 180; size: 70; tint: Theme.accent; anchors { left: parent.left; leftMargin: 60; top: parent.top; topMargin: 30 } }
        Caption { text: "شبیه‌سازی سریع"; size: Theme.body; weight: Font.Black; anchors { left: sign.right; leftMargin: 20; verticalCenter: sign.verticalCenter } }
        Caption { text: "دستیارت بازی را می‌گرداند"; size: Theme.small; color: Theme.textSoft; anchors { right: parent.right; rightMargin: 64; verticalCenter: sign.verticalCenter } }
        Item {
            height: 64
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; leftMargin: 60; rightMargin: 60; bottomMargin: 70 }
            Flat { anchors.fill: parent; radius: 32; color: Theme.hollow; edge: 4; edgeTone: Qt.alpha(Theme.accent, 0.5) }
            PlateElement {
                visible: root.value > 0
                anchors { left: parent.left; top: parent.top; bottom: parent.bottom; margins: 8 }
                width: Math.max(height, (parent.width - 16) * root.value)
                radius: 24
                tone: Theme.accent
                toneDeep: Theme.accentDeep
                rim: 0.6
            }
        }
    }
}
