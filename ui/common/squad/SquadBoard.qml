pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common

// The pitch with eleven cards, the formation beside the goalkeeper, and the bench in a tray. Only the pitch gives way on a
// short phone. `corner` is the free place at the goalkeeper's other side.
SquadBoardView {
    id: root
    property alias corner: cornerPlace.data
    // A button beside the bench's filters.
    property alias beside: besidePlace.data
    // In a running match only an injured man can be answered for.
    property bool inMatch: false
    property real benchCardWidth: height < 2800 ? 244 : 292
    readonly property real cardWidth: Math.min(352, field.height * 0.154)
    readonly property real benchGap: 26
    readonly property real benchMargin: 44
    // One or two stand in the middle, as large as those on the pitch if the tray lets them.
    readonly property bool isBenchSmall: benchCount < 3
    readonly property real seatWidth: isBenchSmall ? Math.max(benchCardWidth, Math.min(cardWidth, (list.height - 16) * 0.7)) : benchCardWidth
    readonly property real firstSeat: isBenchSmall ? (seats.width - benchCount * (seatWidth + benchGap) + benchGap) / 2 : benchMargin

    formationTxt: formationName
    prevFormationBtn: previous
    nextFormationBtn: next
    fieldContainer: field
    benchScrollRect: list
    benchContainer: seats
    benchFilters: filters
    dragLayer: hand
    playerElementTemplate: Component {
        SquadCard {
            id: card
            alarming: fieldElement && (!root.inMatch || severelyInjured)
            width: root.cardWidth
            x: anchor.x * field.width - width / 2
            y: (1 - anchor.y) * field.height - height / 2
            z: gliding ? 3 : 2 - anchor.y // from the far goal to the near one
        }
    }
    emptySlotTemplate: Component {
        EmptySlotElement {
            holder: place
            width: root.cardWidth
            height: width * 600 / 420
            x: anchor.x * field.width - width / 2
            y: (1 - anchor.y) * field.height - height / 2
            PositionHolder { id: place; anchors.fill: parent }
        }
    }
    benchPlayerElementTemplate: Component {
        SquadCard {
            width: root.seatWidth
            x: seats.width - root.firstSeat - width - anchor.x * (width + root.benchGap)
            y: Math.min(34, list.height - height - 8)
            z: gliding ? 1 : 0
        }
    }

    ImageElement { id: strip; width: parent.width; height: 44; source: ":/squad/boards.svg" }
    ImageElement {
        source: ":/squad/pitch.svg"
        anchors { left: parent.left; right: parent.right; top: strip.bottom; bottom: tray.top; bottomMargin: -118 }
    }
    Panel {
        anchors { left: parent.left; leftMargin: 44; bottom: field.bottom; bottomMargin: 44 }
        width: 640
        height: 156
        IconButton { id: previous; symbol: "previous"; symbolSize: 56; anchors { left: parent.left; leftMargin: 12; verticalCenter: parent.verticalCenter } }
        Column {
            anchors.centerIn: parent
            Caption { text: "آرایش"; size: Theme.tiny; color: Theme.textSoft; anchors.horizontalCenter: parent.horizontalCenter }
            Caption { id: formationName; size: 60; weight: Font.Black; anchors.horizontalCenter: parent.horizontalCenter }
        }
        IconButton { id: next; symbol: "next"; symbolSize: 56; anchors { right: parent.right; rightMargin: 12; verticalCenter: parent.verticalCenter } }
    }
    Item {
        id: cornerPlace
        anchors { right: parent.right; rightMargin: 44; bottom: field.bottom; bottomMargin: 44 }
        width: 640
        height: 156
    }
    Item {
        id: tray
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        height: filters.height + list.height + 4
        Rectangle {
            anchors { fill: parent; topMargin: 20 }
            gradient: Gradient { GradientStop { position: 0; color: Theme.surface } GradientStop { position: 1; color: Theme.surfaceLow } }
            Flat { width: parent.width; height: 3; opacity: 0.14 }
        }
        CategoryTabs {
            id: filters
            anchors { left: parent.left; leftMargin: 32; right: besidePlace.left; rightMargin: besidePlace.width > 0 ? 20 : 0 }
        }
        Item {
            id: besidePlace
            anchors { right: parent.right; rightMargin: 32; bottom: filters.bottom }
            width: childrenRect.width
            height: 150
        }
        Scroller {
            id: list
            sideways: true
            anchors { left: parent.left; right: parent.right; top: filters.bottom }
            height: root.benchCardWidth * 600 / 420 + 56
            Item {
                id: seats
                width: Math.max(list.width, 2 * root.benchMargin + root.benchCount * (root.benchCardWidth + root.benchGap) - root.benchGap)
                height: list.height
            }
        }
        Caption {
            text: "نیمکت این خط خالی است"
            color: Theme.textFaint
            visible: root.benchCount === 0
            anchors.centerIn: list
        }
    }
    Item {
        id: field
        anchors { left: parent.left; right: parent.right; top: strip.bottom; topMargin: 16; bottom: tray.top; bottomMargin: 12 }
    }
    Item { id: hand; anchors.fill: parent }
}
