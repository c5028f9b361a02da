import QtQuick
import Engine
import Foundation
import Screens.Shop

// A closed pack of the player's own: the whole of it is a button.
OwnedPackElement {
    id: root
    image: picture
    nameText: title
    countText: count
    button: tap
    width: 380
    height: tap.height

    ButtonElement {
        id: tap
        width: parent.width
        height: picture.height + title.height
        PressScale {}
        SoftLight { width: root.width * 1.3; height: width; anchors.centerIn: picture; color: Qt.alpha(Qt.lighter(root.packColor, 2.4), 0.8) }
        ImageElement { id: picture; width: parent.width; height: width * 4 / 3; fit: ImageElement.Inside }
        Caption { id: title; size: Theme.small; weight: Font.Black; leastScale: 0.6; align: Text.AlignHCenter; width: parent.width; anchors.top: picture.bottom }
        Rectangle {
            visible: count.active
            width: Math.max(height, count.implicitWidth + 36)
            height: 112
            radius: 56
            color: Theme.danger
            border { width: 7; color: Theme.light }
            anchors { left: parent.left; leftMargin: -6; top: parent.top; topMargin: -6 }
            Caption { id: count; size: Theme.small; weight: Font.Black; anchors.centerIn: parent }
        }
    }
}
