pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common
import Screens.Match

PlayerLevelsPageView {
    id: root
    readonly property bool isShort: height < 3500
    readonly property real cardWidth: Math.min(378, field.height * 0.15)
    // One or two who came on are as large as the others.
    benchCardWidth: benchCount < 3 ? (isShort ? 285 : 378) : isShort ? 262 : 318

    titleText: title
    pitchContainer: field
    pitchCardTemplate: Component {
        SquadCard {
            alarming: false
            levelSize: 190
            width: root.cardWidth
            x: anchor.x * field.width - width / 2
            y: (1 - anchor.y) * field.height - height / 2
            z: 2 - anchor.y // from the far goal to the near one
        }
    }
    benchSection: bench
    benchContainer: seats
    benchCardTemplate: Component {
        SquadCard { levelSize: 190; width: root.benchCardWidth * root.benchScale }
    }
    continueButton: next

    PageBackground {}
    Item {
        id: top
        width: parent.width
        height: root.isShort ? 210 : 282
        Caption { id: title; size: Theme.title + 8; weight: Font.Black; anchors { centerIn: parent; verticalCenterOffset: root.isShort ? 0 : 16 } }
    }
    ImageElement { id: boards; width: parent.width; height: 44; source: ":/squad/boards.svg"; anchors.top: top.bottom }
    ImageElement { source: ":/squad/pitch.svg"; anchors { left: parent.left; right: parent.right; top: boards.bottom; bottom: sheet.top; bottomMargin: -60 } }
    Item { id: field; anchors { left: parent.left; right: parent.right; top: boards.bottom; bottom: sheet.top; topMargin: 20; bottomMargin: 20 } }
    Panel {
        id: sheet
        radius: 50
        height: next.height + (root.isShort ? 120 : 170) + (bench.active ? bench.height + 40 : 0) + radius
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; bottomMargin: -radius }
        GroupElement {
            id: bench
            width: parent.width
            height: seats.height + 86
            Caption { text: "تعویضی‌ها"; size: 42; weight: Font.Bold; color: Theme.textSoft; anchors { left: parent.left; leftMargin: Theme.margin; top: parent.top; topMargin: 26 } }
            Row {
                id: seats
                spacing: root.benchSpacing * root.benchScale
                height: root.benchCardWidth * root.benchScale * 600 / 420
                anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom }
            }
        }
    }
    MainButton {
        id: next
        caption: "ادامه"
        height: 190
        size: 80
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.margin; bottomMargin: root.isShort ? 60 : 110 }
    }
}
