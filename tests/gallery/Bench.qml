import QtQuick
import Engine
import Foundation
import Screens.Common

// Substitutes that can be dragged onto the pitch out of a list that scrolls.
Item {
    id: page
    LayoutMirroring.enabled: true
    LayoutMirroring.childrenInherit: true
    PageBackground {}
    Caption { text: "ذخیره‌ها را به زمین بکشید"; size: Theme.heading; weight: Font.Bold; anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: Theme.margin } }
    Rectangle {
        id: pitch
        anchors { left: parent.left; right: parent.right; top: parent.top; bottom: bench.top; margins: Theme.margin; topMargin: 200 }
        radius: Theme.radius
        gradient: Gradient { GradientStop { position: 0; color: Theme.pitch } GradientStop { position: 1; color: Theme.pitchDeep } }
        Rectangle { anchors.centerIn: parent; width: 520; height: 520; radius: 260; color: "transparent"; border { width: 6; color: "#40ffffff" } }
        Rectangle { anchors.verticalCenter: parent.verticalCenter; width: parent.width; height: 6; color: "#40ffffff" }
    }
    Scroller {
        id: bench
        objectName: "bench"
        sideways: true
        width: parent.width
        height: 620
        anchors.bottom: parent.bottom
        Row {
            objectName: "cards"
            spacing: Theme.gap
            Repeater {
                model: 12
                DragElement {
                    required property int index
                    objectName: "card" + index
                    width: 360
                    height: 520
                    PlayerCard { objectName: "player"; width: parent.width }
                }
            }
        }
    }
}
