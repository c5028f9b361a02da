pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Foundation
import Screens.Common

// A popup that gives presents is one itself: a box with a lid, and on the lid what it is about, in golden light. Its rows
// scroll under the lid when the phone is short.
Item {
    id: root
    property string paper: "blue"
    property string emblem
    property alias title: heading.text
    property alias closeButton: close
    property alias retry: again
    property alias scroller: scroll
    default property alias inner: rows.data
    // How high the screen is, without the line of balances.
    property real room: 3700

    readonly property var tones: Theme.papers[paper]
    readonly property real lidHeight: 210
    readonly property real edges: 56 + 48
    // First the emblem gives way, then the rows scroll.
    readonly property real emblemHeight: Math.max(370, Math.min(680, (room - lidHeight - edges - rows.height - 300) / 0.9))
    readonly property real emblemRise: emblemHeight * 0.9
    width: 1680
    height: emblemRise + lidHeight + scroll.height + edges
    anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: Math.max((room - height) * (again.active ? 0.7 : 0.42), 20) }

    HeroLight { width: 2200; anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: object.verticalCenter } }
    Repeater {
        model: [[-600, 0.34, 150], [-470, 0.72, 90], [-360, 0.12, 110], [390, 0.2, 90], [500, 0.5, 170], [640, 0.78, 100]]
        LightFlare {
            required property var modelData
            width: modelData[2]
            height: width
            color: Theme.shine
            anchors { horizontalCenter: parent.horizontalCenter; horizontalCenterOffset: modelData[0]; top: object.top; topMargin: object.height * modelData[1] }
        }
    }
    ImageElement {
        id: object
        source: root.emblem
        fit: ImageElement.Inside
        width: root.emblemHeight
        height: root.emblemHeight
        anchors.horizontalCenter: parent.horizontalCenter
    }

    Item {
        id: box
        width: 1620
        anchors { horizontalCenter: parent.horizontalCenter; top: lid.bottom; topMargin: -60; bottom: parent.bottom }
        Glow { radius: 64; strength: 0.5; spread: 50 }
        PlateElement { anchors.fill: parent; radius: 64; tone: Theme.surfaceHigh; toneDeep: Theme.surfaceLow; rim: 0.12 }
        GroupElement { anchors.fill: parent; blocksInput: true }
        ScrollContentHeightFitter {
            id: scroll
            // Rows that can be taken shine beyond their edges.
            anchors { left: parent.left; right: parent.right; top: parent.top; topMargin: 60 + 56 }
            maxHeight: root.room - root.emblemRise - root.lidHeight - root.edges - 40
            Column {
                id: rows
                width: scroll.width - 96
                spacing: 24
                anchors.horizontalCenter: parent.horizontalCenter
                RetryNote { id: again; anchors.horizontalCenter: parent.horizontalCenter }
            }
        }
        // The lid's shadow lies on the rows.
        Rectangle {
            anchors { left: parent.left; right: parent.right; top: parent.top; topMargin: 60 }
            height: 70
            gradient: Gradient {
                GradientStop { position: 0; color: Qt.alpha(Theme.shade, 0.5) }
                GradientStop { position: 1; color: Qt.alpha(Theme.shade, 0) }
            }
        }
    }

    Item {
        id: lid
        width: parent.width
        height: root.lidHeight
        y: root.emblemRise
        GroupElement { anchors.fill: parent; blocksInput: true }
        PlateElement { anchors { fill: parent; margins: -7; bottomMargin: -9 } radius: 58; tone: Theme.night; toneDeep: Theme.night }
        PlateElement { anchors.fill: parent; radius: 52; tone: root.tones[0]; toneDeep: root.tones[1]; rim: 0.5; depth: 16 }
        Flat { x: 60; y: 14; width: parent.width - 120; height: 14; radius: 7; color: Theme.light; opacity: 0.3 }
        Repeater {
            model: 2
            Rectangle {
                required property int index
                width: 84
                height: parent.height - 16
                x: index ? parent.width - 236 - width : 236
                gradient: Gradient {
                    orientation: Gradient.Horizontal
                    GradientStop { position: 0; color: Theme.goldDeep }
                    GradientStop { position: 0.12; color: Theme.accent }
                    GradientStop { position: 0.38; color: Theme.shine }
                    GradientStop { position: 0.6; color: Theme.gold }
                    GradientStop { position: 0.92; color: Theme.goldDeep }
                    GradientStop { position: 1; color: Theme.accent }
                }
            }
        }
        Caption { id: heading; size: 100; weight: Font.Black; edged: true; anchors { centerIn: parent; verticalCenterOffset: -8 } }
        IconButton {
            id: close
            symbol: "close"
            width: 140
            height: 140
            anchors { left: parent.left; leftMargin: 36; verticalCenter: parent.verticalCenter; verticalCenterOffset: -6 }
        }
    }
}
