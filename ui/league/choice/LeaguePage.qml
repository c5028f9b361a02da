pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Foundation
import Screens.Common
import Screens.League

LeaguePageView {
    id: root
    pager: leagues
    listContent: strip
    cardTemplate: Component { LeagueCard { height: leagues.height } }
    backButton: title.backButton
    errorText: problem
    retry: again

    PageBackground { source: ":/scenery/floodlit.svg" }
    PageTitle { id: title; title: "انتخاب لیگ" }
    SnapScrollPager {
        id: leagues
        content: strip
        spacing: 30
        height: Math.min(2920, root.height - 560)
        anchors { left: parent.left; right: parent.right; top: parent.top; topMargin: 448 }
        Item { id: strip; height: parent.height }
    }
    RetryNote { id: again; isPage: true; anchors.centerIn: leagues }
    Caption {
        id: problem
        active: false
        width: Math.min(implicitWidth, parent.width - Theme.margin * 4)
        align: Text.AlignHCenter
        wrap: Text.WordWrap
        weight: Font.Bold
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: Math.max(Theme.space, (root.height - leagues.y - leagues.height - height) / 2) }
        Flat {
            z: -1
            radius: Theme.radiusSmall
            color: Theme.dangerDeep
            anchors { fill: parent; margins: -Theme.gap; leftMargin: -Theme.margin; rightMargin: -Theme.margin }
        }
    }
}
