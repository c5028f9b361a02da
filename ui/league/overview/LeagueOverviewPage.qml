pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Foundation
import Screens.Common
import Screens.League

LeagueOverviewPageView {
    id: root
    leagueIcon: icon
    leagueNameTxt: name
    currentWeekTxt: week
    totalWeeksTxt: weeks
    prizeButton: prize
    leaveButton: leave
    standingsTabButton: table.button
    fixturesTabButton: games.button
    backButton: back
    continueButton: next
    onwardButton: onward
    tabStyle: strip
    standingsRoot: standings
    fixturesRoot: fixtures
    standingsScroll: standingsScroller
    standingsContainer: standingsRows
    spacer: gap
    rankTemplate: Component { RankRow { height: root.rowHeight } }
    fixturesScroll: fixturesScroller
    fixturesContainer: fixtureRows
    playedGameTemplate: Component { PlayedGameRow {} }
    upcomingGameTemplate: Component { UpcomingGameRow {} }
    retry: again
    rowSpacing: between
    leagueFallbackSprite: ":/icons/trophy.svg"

    readonly property real between: 22
    readonly property bool isShort: height < 3600
    // Six clubs fill the room that there is.
    readonly property real rowHeight: Math.max(200, Math.min(286, (lists.height - 70 - 56) / 6 - between))

    component Tab: Item {
        id: tab
        property alias button: button
        property alias light: light
        property alias label: label
        property alias caption: label.text
        property alias icon: sign.name
        width: parent.width / 2
        height: parent.height
        GroupElement {
            id: light
            anchors { fill: parent; margins: 12 }
            PlateElement { anchors.fill: parent; radius: Theme.radius - 10; tone: Theme.pitchLight; toneDeep: Theme.pitch; rim: 0.45; depth: 8 }
        }
        Row {
            spacing: Theme.gap
            anchors.centerIn: parent
            Icon { id: sign; size: 84; tint: label.color; anchors.verticalCenter: parent.verticalCenter }
            Caption { id: label; size: Theme.heading; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
        }
        ButtonElement { id: button; anchors.fill: parent }
    }
    component Heading: Caption { width: 146; align: Text.AlignHCenter; size: Theme.small; weight: Font.Bold; color: Theme.textOnBlue }

    TabSwitcherStyle {
        id: strip
        activeLabelColor: Theme.text
        inactiveLabelColor: Theme.textSoft
        TabSwitcherEntry { activeBackground: table.light; label: table.label }
        TabSwitcherEntry { activeBackground: games.light; label: games.label }
    }

    Floodlights { lightY: icon.y + icon.height / 2; light: Theme.sealLight; strength: 0.7 }
    IconButton { id: back; symbol: "back"; anchors { left: parent.left; top: parent.top; margins: Theme.margin } }
    ButtonElement {
        id: prize
        width: 230
        height: 290
        anchors { right: parent.right; top: parent.top; margins: 40 }
        scale: pressed ? 0.94 : 1
        SoftLight { anchors.centerIn: parent; width: 380; height: 380; color: Qt.alpha(Theme.accent, 0.4) }
        ImageElement { source: ":/prizes/cup-gold.svg"; fit: ImageElement.Inside; width: 144; height: 180; y: 16; anchors.horizontalCenter: parent.horizontalCenter }
        Caption { text: "جوایز"; size: Theme.small; weight: Font.Black; edged: true; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom } }
    }
    ImageElement { id: icon; width: root.isShort ? 300 : 480; height: width; y: root.isShort ? 60 : 92; fit: ImageElement.Inside; anchors.horizontalCenter: parent.horizontalCenter }
    Column {
        id: header
        width: parent.width
        anchors { top: icon.bottom; topMargin: root.isShort ? 6 : 26 }
        Caption { id: name; width: Math.min(implicitWidth, 1500); size: root.isShort ? 92 : 112; weight: Font.Black; leastScale: 0.6; anchors.horizontalCenter: parent.horizontalCenter }
        Flat {
            width: weekLine.width + 70
            height: 84
            radius: 42
            color: Qt.alpha(Theme.hollow, 0.85)
            anchors.horizontalCenter: parent.horizontalCenter
            Row {
                id: weekLine
                spacing: 14
                anchors.centerIn: parent
                Caption { text: "هفتهٔ"; color: Theme.textOnBlue }
                Caption { id: week; weight: Font.Black; color: Theme.accent }
                Caption { text: "از"; color: Theme.textOnBlue }
                Caption { id: weeks; weight: Font.Black }
            }
        }
    }
    Item {
        id: tabs
        height: root.isShort ? 150 : 180
        anchors { left: parent.left; right: parent.right; top: header.bottom; margins: Theme.margin; topMargin: root.isShort ? 26 : 50 }
        Well { anchors.fill: parent; radius: Theme.radius; color: Theme.hollow }
        Row {
            anchors.fill: parent
            Tab { id: table; caption: "جدول"; icon: "podium" }
            Tab { id: games; caption: "بازی‌ها"; icon: "calendar" }
        }
    }
    RetryNote { id: again; isPage: true; anchors { centerIn: lists; verticalCenterOffset: root.isShort ? 0 : -250 } }
    Item {
        id: lists
        visible: !again.active
        anchors { left: parent.left; right: parent.right; top: tabs.bottom; bottom: foot.top; topMargin: 20 }
        GroupElement {
            id: standings
            anchors.fill: parent
            Row {
                id: headings
                height: 76
                anchors { right: parent.right; rightMargin: Theme.margin + 16 }
                Heading { text: "بازی" }
                Heading { text: "تفاضل" }
                Heading { text: "امتیاز"; width: 176 }
            }
            Scroller {
                id: standingsScroller
                anchors { left: parent.left; right: parent.right; top: headings.bottom; bottom: parent.bottom }
                // The own row is wider than the others.
                Item {
                    id: standingsRows
                    x: Theme.margin
                    width: standingsScroller.width - 2 * Theme.margin
                    VisualElement {
                        id: gap
                        width: parent.width
                        height: 34
                        Flat { width: parent.width; height: 6; radius: 3; color: Theme.light; opacity: 0.22; anchors.verticalCenter: parent.verticalCenter }
                    }
                }
            }
        }
        Rectangle {
            // A row that goes on below sinks into the night.
            visible: standings.active && !standingsScroller.atFoot
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
            height: 150
            gradient: Gradient {
                GradientStop { position: 0; color: Qt.alpha(Theme.night, 0) }
                GradientStop { position: 1; color: Qt.alpha(Theme.night, 0.9) }
            }
        }
        GroupElement {
            id: fixtures
            anchors { fill: parent; leftMargin: Theme.margin; rightMargin: Theme.margin }
            Scroller {
                id: fixturesScroller
                anchors.fill: parent
                Item { id: fixtureRows; width: fixturesScroller.width }
            }
        }
    }
    Item {
        id: foot
        height: next.active || onward.active ? 360 : leave.active ? 250 : Theme.margin
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        MainButton { id: next; caption: "ادامه"; height: 250; size: 104; anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter; margins: Theme.margin } }
        MainButton { id: onward; caption: next.caption; height: 250; size: 104; anchors.fill: next }
        SecondaryButton { id: leave; caption: "انصراف از لیگ"; icon: "exit"; size: Theme.small; implicitHeight: 140; anchors.centerIn: parent }
    }
}
