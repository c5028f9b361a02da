pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Cards

SellPlayersPageView {
    id: root
    capCounterText: counter
    cellTemplate: Component { SellPlayerCard {} }
    gridContainer: grid
    gridScroll: scroll
    goalkeeperButton: keepers
    defenderButton: defenders
    midfielderButton: midfielders
    forwardButton: forwards
    positionPanel: positions
    showPositionsButton: showPositions
    hidePositionsButton: hidePositions
    chipTemplate: Component {
        SellPlayersPositionChip {
            label: code
            selectedHighlight: highlight
            width: 178
            height: 110
            Well { anchors.fill: parent }
            GroupElement {
                id: highlight
                anchors.fill: parent
                Rectangle { anchors.fill: parent; radius: Theme.radiusSmall; color: Theme.accent }
            }
            Caption { id: code; weight: Font.Black; size: Theme.small; anchors.centerIn: parent }
        }
    }
    chipContainer: chips
    sellBar: offer
    sellButton: sell
    totalIcon: coins
    totalText: total
    confirmBar: question
    confirmButton: confirm
    cancelButton: cancel
    backButton: title.backButton

    component CategoryButton: TabButton {
        width: 416
        height: 150
        anchors.verticalCenter: parent.verticalCenter
        Well { anchors { fill: parent; margins: 10 } z: -1 }
    }

    PageBackground {}
    PageTitle { id: title; title: "فروش بازیکن" }
    Column {
        id: head
        spacing: Theme.gap
        anchors { left: parent.left; right: parent.right; top: title.bottom }
        Caption { id: counter; markup: true; size: Theme.small; weight: Font.Bold; anchors.horizontalCenter: parent.horizontalCenter }
        Row {
            height: 186
            spacing: Theme.gap
            anchors.horizontalCenter: parent.horizontalCenter
            CategoryButton { id: keepers; caption: "دروازه‌بان" }
            CategoryButton { id: defenders; caption: "مدافع" }
            CategoryButton { id: midfielders; caption: "هافبک" }
            CategoryButton { id: forwards; caption: "مهاجم" }
        }
        Item {
            width: parent.width
            height: 110
            SecondaryButton {
                id: showPositions
                caption: "انتخاب پست"
                size: Theme.small
                height: 110
                depth: 8
                visible: !positions.visible
                anchors.horizontalCenter: parent.horizontalCenter
            }
            GroupElement {
                id: positions
                active: false
                width: strip.width
                height: parent.height
                anchors.horizontalCenter: parent.horizontalCenter
                Row {
                    id: strip
                    spacing: Theme.gap
                    Row { id: chips; spacing: Theme.gap }
                    IconButton { id: hidePositions; symbol: "close"; width: 110; height: 110; symbolSize: 46 }
                }
            }
        }
    }
    Scroller {
        id: scroll
        anchors { left: parent.left; right: parent.right; top: head.bottom; topMargin: Theme.gap; bottom: foot.top }
        Item { width: 1; height: Theme.gap / 2 }
        Grid {
            id: grid
            y: Theme.gap / 2
            columns: 4
            spacing: Theme.gap
            anchors { left: parent.left; leftMargin: 44 }
            bottomPadding: Theme.space
        }
    }
    Caption {
        text: "در این خط بازیکنی برای فروش نداری"
        color: Theme.textSoft
        anchors { horizontalCenter: scroll.horizontalCenter; top: scroll.top; topMargin: 300 }
        visible: grid.height <= grid.bottomPadding
        onVisibleChanged: if (visible) wait.restart()
        SequentialAnimation on opacity {
            // Cards on their way are no news.
            id: wait
            PropertyAction { value: 0 }
            PauseAnimation { duration: 700 }
            NumberAnimation { to: 1; duration: 200 }
        }
    }
    Item {
        id: foot
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        height: 250
        Rectangle { anchors.fill: parent; color: Theme.surfaceLow }
        Rectangle { width: parent.width; height: 3; color: Theme.light; opacity: 0.12 }
        GroupElement {
            id: offer
            anchors { fill: parent; leftMargin: Theme.space; rightMargin: Theme.space }
            Caption { visible: !sell.active; text: "بازیکن‌هایی را که می‌خواهی بفروشی انتخاب کن"; color: Theme.textSoft; anchors.centerIn: parent }
            PrimaryButton {
                id: sell
                width: parent.width
                anchors.verticalCenter: parent.verticalCenter
                Row {
                    spacing: Theme.gap
                    anchors.centerIn: parent
                    Caption { text: "فروش"; weight: Font.Bold; color: sell.lettering; anchors.verticalCenter: parent.verticalCenter }
                    Icon { id: coins; size: 72; tint: sell.lettering; anchors.verticalCenter: parent.verticalCenter }
                    Caption { id: total; weight: Font.Black; color: sell.lettering; anchors.verticalCenter: parent.verticalCenter }
                }
            }
        }
        GroupElement {
            id: question
            active: false
            anchors { fill: parent; margins: Theme.space }
            Row {
                spacing: Theme.gap
                anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter }
                ConfirmButton { id: confirm; caption: "تأیید فروش"; width: (parent.width - Theme.gap) * 0.6 }
                SecondaryButton { id: cancel; caption: "انصراف"; width: (parent.width - Theme.gap) * 0.4 }
            }
        }
    }
}
