import QtQuick
import Engine
import Foundation
import Screens.Common

// Every state of a squad card, as a child reads them: from the right.
Item {
    id: root
    LayoutMirroring.enabled: true
    LayoutMirroring.childrenInherit: true
    Rectangle {
        anchors.fill: parent
        gradient: Gradient { GradientStop { position: 0; color: Theme.pitchDeep } GradientStop { position: 1; color: Theme.night } }
    }
    Caption { text: "کارت بازیکن در ترکیب"; size: Theme.heading; weight: Font.Black; y: 60; anchors.horizontalCenter: parent.horizontalCenter }
    Grid {
        columns: 5
        y: 190
        anchors.horizontalCenter: parent.horizontalCenter
        Repeater {
            model: 27
            Item {
                required property int index
                width: 350
                height: 610
                SquadCard { objectName: "card" + parent.index; width: 270; anchors.horizontalCenter: parent.horizontalCenter; y: 40 }
                Caption { objectName: "name" + parent.index; size: Theme.tiny; color: Theme.textSoft; y: 490; anchors.horizontalCenter: parent.horizontalCenter }
            }
        }
        Repeater {
            model: 2
            Item {
                required property int index
                width: 350
                height: 610
                PositionHolder { objectName: "place" + parent.index; width: 270; height: width * 600 / 420; anchors.horizontalCenter: parent.horizontalCenter; y: 40 }
            }
        }
    }
    Item { id: hand; objectName: "hand"; anchors.fill: parent }
}
