import QtQuick
import Engine
import Foundation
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
    tabStyle: strip
    standingsRoot: standings
    fixturesRoot: fixtures
    standingsScroll: standingsScroller
    standingsContainer: standingsRows
    spacer: gap
    rankTemplate: Component { RankRow {} }
    fixturesScroll: fixturesScroller
    fixturesContainer: fixtureRows
    playedGameTemplate: Component { PlayedGameRow {} }
    upcomingGameTemplate: Component { UpcomingGameRow {} }
    rowSpacing: 18
    leagueFallbackSprite: ":/icons/trophy.svg"

    component Tab: Item {
        id: tab
        property alias button: button
        property alias light: light
        property alias label: label
        property alias caption: label.text
        width: parent.width / 2
        height: parent.height
        GroupElement {
            id: light
            anchors { fill: parent; margins: 12 }
            PlateElement { anchors.fill: parent; radius: Theme.radiusSmall; tone: Theme.pitchLight; toneDeep: Theme.pitch; rim: 0.35 }
        }
        Caption { id: label; anchors.centerIn: parent }
        ButtonElement { id: button; anchors.fill: parent }
    }
    component Heading: Caption { width: 150; align: Text.AlignHCenter; size: Theme.small; color: Theme.textSoft }

    TabSwitcherStyle {
        id: strip
        activeLabelColor: Theme.text
        inactiveLabelColor: Theme.textSoft
        TabSwitcherEntry { activeBackground: table.light; label: table.label }
        TabSwitcherEntry { activeBackground: games.light; label: games.label }
    }

    PageBackground {}
    IconButton { id: back; symbol: "back"; anchors { left: parent.left; top: parent.top; margins: Theme.margin } }
    IconButton { id: prize; symbol: "trophy"; ink: Theme.gold; anchors { right: parent.right; top: parent.top; margins: Theme.margin } }
    Row {
        id: header
        spacing: Theme.space
        height: 220
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: Theme.space }
        ImageElement { id: icon; width: 200; height: 200; fit: ImageElement.Inside; anchors.verticalCenter: parent.verticalCenter }
        Column {
            anchors.verticalCenter: parent.verticalCenter
            Caption { id: name; width: Math.min(implicitWidth, 900); size: Theme.title; weight: Font.Black; leastScale: 0.6 }
            Row {
                spacing: 14
                Caption { text: "هفتهٔ"; color: Theme.textSoft }
                Caption { id: week; weight: Font.Black }
                Caption { text: "از"; color: Theme.textSoft }
                Caption { id: weeks; weight: Font.Bold; color: Theme.textSoft }
            }
        }
    }
    Well {
        id: tabs
        height: 150
        radius: Theme.radius
        anchors { left: parent.left; right: parent.right; top: header.bottom; margins: Theme.margin; topMargin: Theme.space }
        Row {
            anchors.fill: parent
            Tab { id: table; caption: "جدول" }
            Tab { id: games; caption: "بازی‌ها" }
        }
    }
    Item {
        id: lists
        anchors { left: parent.left; right: parent.right; top: tabs.bottom; bottom: foot.top; margins: Theme.margin; topMargin: Theme.gap; bottomMargin: 0 }
        GroupElement {
            id: standings
            anchors.fill: parent
            Row {
                id: headings
                height: 70
                anchors { right: parent.right; rightMargin: Theme.gap }
                Heading { text: "بازی" }
                Heading { text: "تفاضل" }
                Heading { text: "امتیاز" }
            }
            Scroller {
                id: standingsScroller
                anchors { left: parent.left; right: parent.right; top: headings.bottom; bottom: parent.bottom }
                Item {
                    id: standingsRows
                    width: standingsScroller.width
                    VisualElement {
                        id: gap
                        width: parent.width
                        height: 34
                        Rectangle { width: parent.width; height: 4; radius: 2; color: Theme.light; opacity: 0.18; anchors.verticalCenter: parent.verticalCenter }
                    }
                }
            }
        }
        GroupElement {
            id: fixtures
            anchors.fill: parent
            Scroller {
                id: fixturesScroller
                anchors.fill: parent
                Item { id: fixtureRows; width: fixturesScroller.width }
            }
        }
    }
    Item {
        id: foot
        height: next.active || leave.active ? 260 : Theme.margin
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        PrimaryButton { id: next; caption: "ادامه"; anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter; margins: Theme.margin } }
        SecondaryButton { id: leave; caption: "انصراف از لیگ"; icon: "exit"; size: Theme.small; anchors.centerIn: parent }
    }
}
