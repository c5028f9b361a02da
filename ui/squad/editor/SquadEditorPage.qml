pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Common
import Screens.Squad

// Three floors: the eleven on the grass, the bench, everybody else.
SquadEditorPageView {
    id: root
    readonly property bool isShort: height < 3500
    // Where few sit outside the squad, everybody has their room.
    readonly property bool isRoomy: othersCount <= 6
    readonly property real otherWidth: othersCount <= 4 && !(isShort && benchCount > 7) ? 360 : 270
    readonly property real leastWidth: isShort ? 230 : 288
    // The two buttons that a change brings cover nobody.
    readonly property real roomyWidth: ((height - field.y - 26 - bench.height - list.y - 250 - otherWidth * 600 / 420) / 4 - 14) * 420 / 600
    readonly property real starterWidth: isRoomy ? Math.max(leastWidth, Math.min(roomyWidth, longestLine > 4 ? 332 : 372)) : leastWidth
    readonly property real lineHeight: starterWidth * 600 / 420 + 14
    readonly property int benchColumns: benchCount <= 7 ? Math.max(benchCount, isRoomy ? 5 : 7) : Math.ceil(benchCount / 2)
    // In two rows they are smaller, but every name can be read.
    readonly property real benchWidth: Math.min(!isRoomy ? 232 : benchCount <= 7 ? 300 : isShort ? 232 : 264, (width - 88 + 14) / benchColumns - 14)

    clubNameTxt: club
    formationNameTxt: formation
    startingXIContainer: field
    benchContainer: seats
    outOfSquadContainer: grid
    outOfSquadScrollRect: list
    outOfSquadLoadingIndicator: wait
    emptyHint: nobody
    retry: again
    categoryFilters: categories
    positionFilters: positions
    holdIndicator: hold
    confirmCancelContainer: decision
    confirmButton: confirm
    cancelButton: cancel
    backButton: back
    dragLayer: hand
    startingXITemplate: Component {
        SquadEditorCard {
            width: root.starterWidth
            // In the order of the slots from left to right, as on every pitch.
            x: field.width / 2 + (placeInLine - (lineSize - 1) / 2) * (width + Math.min(96, (root.width - 50 - lineSize * width) / (lineSize - 1 || 1))) - width / 2
            y: (3 - line) * root.lineHeight
        }
    }
    benchTemplate: Component { SquadEditorCard { width: root.benchWidth } }
    outOfSquadTemplate: Component { SquadEditorCard { width: root.otherWidth } }

    PageBackground {}
    Row {
        spacing: 24
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 52 }
        Caption { id: club; size: Theme.heading; weight: Font.Bold; visible: text !== "" }
        Caption { text: "آرایش"; size: Theme.heading; weight: Font.Bold; color: Theme.textSoft }
        Caption { id: formation; size: Theme.title; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
    }
    IconButton { id: back; symbol: "back"; anchors { left: parent.left; leftMargin: 44; top: parent.top; topMargin: 36 } }
    ImageElement { id: strip; y: 202; width: parent.width; height: 44; source: ":/squad/boards.svg" }
    ImageElement { anchors { left: parent.left; right: parent.right; top: strip.bottom; bottom: bench.top } source: ":/squad/pitch.svg" }
    Item { id: field; anchors { left: parent.left; right: parent.right; top: strip.bottom; topMargin: 22 } height: 4 * root.lineHeight + 26 }
    Item {
        id: bench
        anchors { left: parent.left; right: parent.right; top: field.bottom }
        height: seats.height + 72
        Flat {
            // Its name looks out over the grass.
            width: name.width + 90
            height: 130
            radius: Theme.radiusSmall
            color: Theme.night
            anchors { left: parent.left; leftMargin: 32; top: parent.top; topMargin: -66 }
            Caption { id: name; text: "نیمکت"; size: Theme.small; weight: Font.Bold; color: Theme.textSoft; anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 8 } }
        }
        Rectangle { anchors.fill: parent; color: Theme.night }
        Grid {
            id: seats
            columns: root.benchColumns
            spacing: 14
            anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 36 }
        }
        Caption { text: "نیمکت خالی است"; color: Theme.textFaint; visible: root.benchCount === 0; anchors.centerIn: parent }
    }
    Item {
        id: others
        anchors { left: parent.left; right: parent.right; top: bench.bottom; bottom: parent.bottom }
        Rectangle { anchors.fill: parent; gradient: Gradient { GradientStop { position: 0; color: Theme.surface } GradientStop { position: 1; color: Theme.surfaceLow } } }
        CategoryTabs { id: categories; anchors { left: parent.left; right: parent.right; leftMargin: 32; rightMargin: 32; top: parent.top; topMargin: -16 } }
        PositionChips { id: positions; anchors { left: parent.left; right: parent.right; top: categories.bottom; topMargin: 24 } }
        Scroller {
            id: list
            anchors { left: parent.left; right: parent.right; top: positions.bottom; topMargin: 12; bottom: parent.bottom }
            Item { width: 1; height: 14 }
            Grid {
                id: grid
                y: 14
                columns: root.othersCount <= 4 ? 4 : 6
                spacing: 18
                // So that the last row can be pulled above the two buttons.
                bottomPadding: 250
                anchors {
                    left: root.isRoomy ? undefined : parent.left
                    leftMargin: 45
                    horizontalCenter: root.isRoomy ? parent.horizontalCenter : undefined
                }
            }
        }
        GroupElement {
            id: wait
            anchors { horizontalCenter: list.horizontalCenter; top: list.top; topMargin: 120 }
            width: 120
            height: 120
            Icon { name: "ball"; size: 120; tint: Theme.textFaint; RotationAnimation on rotation { from: 0; to: 360; duration: 1100; loops: Animation.Infinite; running: wait.active } }
        }
        RetryNote { id: again; anchors { horizontalCenter: list.horizontalCenter; top: list.top; topMargin: 150 } }
        Caption { id: nobody; active: false; text: "در این خط بازیکنی نداری"; color: Theme.textSoft; anchors { horizontalCenter: list.horizontalCenter; top: list.top; topMargin: 150 } }
    }
    GroupElement {
        id: decision
        blocksInput: true
        active: false
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        height: 230
        Rectangle { anchors.fill: parent; color: Theme.surfaceLow }
        Flat { width: parent.width; height: 3; opacity: 0.12 }
        Row {
            spacing: Theme.gap
            anchors { left: parent.left; right: parent.right; leftMargin: 44; rightMargin: 44; verticalCenter: parent.verticalCenter }
            ConfirmButton { id: confirm; icon: "check"; caption: "تایید تغییرات"; width: (parent.width - Theme.gap) * 0.62 }
            SecondaryButton { id: cancel; caption: "انصراف"; width: (parent.width - Theme.gap) * 0.38 }
        }
    }
    Item { id: hand; anchors.fill: parent }
    HoldIndicator {
        id: hold
        ring: sweep
        width: 180
        height: 180
        Flat { anchors.fill: parent; radius: width / 2; color: Qt.alpha(Theme.night, 0.6) }
        RingElement { id: sweep; anchors { fill: parent; margins: 16 } thickness: 20; tint: Theme.accent }
    }
}
