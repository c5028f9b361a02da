pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Mainmenu

// One of today's rewards, on the way to the next.
DailyMatchRewardCell {
    id: root
    icon: picture
    chestImage: chest
    starsRow: stars
    packImage: pack
    claimedMark: seal
    divider: arrow
    packFallbackSprite: ":/prizes/pack.svg"
    height: 270
    Item {
        id: picture
        anchors.fill: parent
        SoftLight { visible: !seal.active; width: 330; height: 330; color: Qt.alpha(Theme.accent, 0.22); anchors.centerIn: parent }
        ImageElement { id: chest; width: 190; height: 190; fit: ImageElement.Inside; anchors.horizontalCenter: parent.horizontalCenter; y: 8 }
        ImageElement { id: pack; width: 200; height: 230; fit: ImageElement.Inside; anchors.centerIn: parent }
        GroupElement {
            id: stars
            width: row.width
            height: 48
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 14 }
            Row {
                id: row
                Repeater { model: root.starCount; Icon { name: "star"; size: 48; tint: Theme.gold } }
            }
        }
    }
    GroupElement {
        id: seal
        width: 96
        height: 96
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.verticalCenter; verticalCenterOffset: -14 }
        Seal { size: 96 }
    }
    GroupElement {
        id: arrow
        width: 40
        height: 40
        anchors { horizontalCenter: parent.right; verticalCenter: parent.verticalCenter; verticalCenterOffset: -14 }
        Icon { name: "play"; size: 40; tint: Theme.textFaint; rotation: 180 }
    }
}
