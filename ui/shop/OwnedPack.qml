import QtQuick
import Engine
import Foundation
import Screens.Shop

// A closed pack of the player's own: the whole of it is a button.
OwnedPackElement {
    id: root
    // The only one of its row draws the eye.
    property bool breathes: false
    readonly property bool isGrey: Math.max(packColor.r, packColor.g, packColor.b) - Math.min(packColor.r, packColor.g, packColor.b) < 0.15
    readonly property color light: isGrey ? Theme.gold : Qt.hsla(packColor.hslHue, 0.9, 0.62, 1)
    image: picture
    nameText: title
    countText: count
    button: tap
    width: 380
    height: tap.height

    SequentialAnimation on scale {
        loops: Animation.Infinite
        running: root.breathes && root.visible
        alwaysRunToEnd: true
        NumberAnimation { from: 1; to: 1.04; duration: 1200; easing.type: Easing.InOutSine }
        NumberAnimation { to: 1; duration: 1200; easing.type: Easing.InOutSine }
    }
    ButtonElement {
        id: tap
        width: parent.width
        height: picture.height + title.height
        PressScale {}
        SoftLight { width: root.width * 1.7; height: width * 1.15; anchors.centerIn: picture; color: root.light }
        ImageElement { id: picture; width: parent.width; height: width * 4 / 3; fit: ImageElement.Inside }
        Caption { id: title; size: Theme.small; weight: Font.Black; leastScale: 0.6; align: Text.AlignHCenter; width: parent.width; anchors.top: picture.bottom }
        Flat {
            visible: count.active
            width: Math.max(height, count.implicitWidth + 36)
            height: 112
            radius: 56
            color: Theme.danger
            edge: 7
            edgeTone: Theme.light
            anchors { left: parent.left; leftMargin: -6; top: parent.top; topMargin: -6 }
            Caption { id: count; size: Theme.small; weight: Font.Black; anchors.centerIn: parent }
        }
    }
}
