pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Cards
import Screens.Common

SellPlayersPageView {
    id: root
    capCounterText: counter
    cellTemplate: Component { SellPlayerCard {} }
    gridContainer: grid
    gridScroll: scroll
    emptyHint: nobody
    retry: again
    categoryFilters: categories
    positionFilters: positions
    sellBar: offer
    sellButton: sell
    totalIcon: coins
    totalText: total
    confirmBar: question
    confirmButton: confirm
    cancelButton: cancel
    backButton: title.backButton

    // Cards stand out on the dark: there is nothing else to look at.
    Rectangle {
        anchors.fill: parent
        gradient: Gradient {
            GradientStop { position: 0; color: Theme.surface }
            GradientStop { position: 0.45; color: Theme.nightSoft }
            GradientStop { position: 1; color: Theme.night }
        }
    }
    SoftLight { anchors.horizontalCenter: parent.horizontalCenter; y: 300; width: parent.width * 1.5; height: 2400; color: Qt.alpha(Theme.info, 0.12) }
    PageTitle { id: title; title: "فروش بازیکن" }
    Flat {
        // In the line of the balances.
        width: count.width + 70
        height: 112
        radius: 56
        color: Qt.alpha(Theme.surfaceLow, 0.86)
        edge: 3
        edgeTone: Qt.alpha(Theme.accent, 0.45)
        anchors { right: parent.right; rightMargin: 40; top: parent.top; topMargin: 36 }
        Row {
            id: count
            spacing: 18
            anchors.centerIn: parent
            Icon { name: "kit"; size: 66; tint: Theme.accent; anchors.verticalCenter: parent.verticalCenter }
            Caption { id: counter; markup: true; size: Theme.small; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
        }
    }
    Column {
        id: head
        spacing: 88 // A thumb that means a position hits neither a line nor a card.
        anchors { left: parent.left; right: parent.right; top: title.bottom; topMargin: 10 }
        CategoryTabs { id: categories; anchors { left: parent.left; right: parent.right; leftMargin: 32; rightMargin: 32 } }
        PositionChips { id: positions; anchors { left: parent.left; right: parent.right } }
    }
    Scroller {
        id: scroll
        anchors { left: parent.left; right: parent.right; top: head.bottom; topMargin: 50; bottom: foot.top; bottomMargin: -60 }
        Item {
            anchors { left: parent.left; right: parent.right }
            height: grid.height * grid.scale
            Grid {
                id: grid
                // The fewer there are, the larger they stand; up to four are seen without scrolling.
                readonly property int lines: Math.ceil(root.cardCount / columns)
                columns: root.cardCount > 9 ? 4 : root.cardCount > 4 ? 3 : Math.max(Math.min(root.cardCount, 2), 1)
                scale: columns > 3 ? 1 : columns > 2 ? 1.33 : Math.min(1.8, (scroll.height - 90) / (lines * 624 + 10))
                transformOrigin: Item.Top
                columnSpacing: 16
                rowSpacing: 12
                anchors.horizontalCenter: parent.horizontalCenter
                topPadding: 10
                bottomPadding: 100 / scale
            }
        }
    }
    RetryNote { id: again; isPage: true; anchors.centerIn: scroll }
    Caption { id: nobody; active: false; text: "در این خط بازیکنی برای فروش نداری"; color: Theme.textOnBlue; anchors { horizontalCenter: scroll.horizontalCenter; top: scroll.top; topMargin: 300 } }
    Item {
        id: foot
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        height: 410
        Glow { radius: 64; strength: 0.5; spread: 50; drop: -10 }
        PlateElement { anchors { fill: parent; bottomMargin: -90 } radius: 64; tone: Theme.frame; toneDeep: Theme.frameDeep; rim: 0.3 }
        GroupElement {
            id: offer
            anchors { fill: parent; leftMargin: Theme.margin; rightMargin: Theme.margin }
            Caption {
                visible: !sell.active && !nobody.active && !again.active
                text: "چه کسی رفتنی است؟ انتخابش کن"
                size: Theme.heading
                weight: Font.Bold
                color: Theme.textOnBlue
                anchors.centerIn: parent
            }
            MainButton {
                id: sell
                width: parent.width
                height: 240
                size: 104
                caption: "فروش"
                anchors { verticalCenter: parent.verticalCenter; verticalCenterOffset: -20 }
                end: Item {
                    width: sum.width + 80
                    height: 150
                    anchors.verticalCenter: parent.verticalCenter
                    Flat { anchors.fill: parent; radius: 75; color: Theme.surfaceLow }
                    Row {
                        id: sum
                        spacing: 22
                        anchors.centerIn: parent
                        ImageElement { id: coins; fit: ImageElement.Inside; width: 100; height: 100; anchors.verticalCenter: parent.verticalCenter }
                        Caption { id: total; size: 92; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
                    }
                }
            }
        }
        GroupElement {
            id: question
            active: false
            anchors { fill: parent; leftMargin: Theme.margin; rightMargin: Theme.margin }
            Row {
                spacing: 32
                anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter; verticalCenterOffset: -20 }
                ConfirmButton { id: confirm; caption: "تایید فروش"; width: (parent.width - 32) * 0.62; height: 220; size: 80; weight: Font.Black; radius: 64; depth: 20 }
                SecondaryButton { id: cancel; caption: "انصراف"; width: (parent.width - 32) * 0.38; height: 220; size: 72; radius: 64; depth: 20 }
            }
        }
    }
}
