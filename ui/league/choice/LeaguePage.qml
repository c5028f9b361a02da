import QtQuick
import Engine
import Foundation
import Screens

LeaguePageView {
    id: root
    pager: leagues
    listContent: strip
    cardTemplate: Component { LeagueCard {} }
    backButton: back
    errorText: problem

    PageBackground {}
    // Under the balances.
    IconButton { id: back; symbol: "back"; anchors { left: parent.left; top: parent.top; leftMargin: Theme.margin; topMargin: 210 } }
    Caption {
        text: "انتخاب لیگ"
        size: Theme.title
        weight: Font.Black
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: back.verticalCenter }
    }
    SnapScrollPager {
        id: leagues
        content: strip
        spacing: 30
        height: 2240
        anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter; verticalCenterOffset: 150 }
        Item { id: strip; height: parent.height }
    }
    Caption {
        id: problem
        active: false
        width: Math.min(implicitWidth, parent.width - Theme.margin * 4)
        align: Text.AlignHCenter
        wrap: Text.WordWrap
        weight: Font.Bold
        anchors { horizontalCenter: parent.horizontalCenter; top: leagues.bottom; topMargin: Theme.margin }
        Rectangle {
            z: -1
            radius: Theme.radiusSmall
            color: Theme.dangerDeep
            anchors { fill: parent; margins: -Theme.gap; leftMargin: -Theme.margin; rightMargin: -Theme.margin }
        }
    }
}
