import QtQuick
import Engine
import Screens.Club

AwardElement {
    icon: cup
    countBadge: badge
    countText: count
    defaultTrophySprite: ":/prizes/cup-silver.svg"
    width: 330
    Flat {
        visible: badge.active; width: 220; height: 26; radius: 13; color: Theme.shade; opacity: 0.4
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 38 }
    }
    ImageElement {
        id: cup
        fit: ImageElement.Inside
        width: 290
        height: 290
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 50 }
    }
    GroupElement {
        id: badge
        width: count.width + 50
        height: 72
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 44 }
        PlateElement { anchors.fill: parent; radius: height / 2; tone: Theme.accent; toneDeep: Theme.accent }
        Caption { id: count; markup: true; weight: Font.Black; color: Theme.accentInk; anchors.centerIn: parent }
    }
}
