import QtQuick
import Engine
import Foundation
import Screens.League

LeaguePageView {
    id: root
    pager: leagues
    listContent: strip
    cardTemplate: Component { LeagueCard {} }
    backButton: title.backButton
    errorText: problem

    PageBackground {}
    PageTitle { id: title; title: "انتخاب لیگ" }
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
