import QtQuick
import Engine
import Screens.Club

// Name, coach, crest and number of the club.
ClubIdentityCard {
    id: root
    clubNameText: name
    coachNameText: coach
    userIdText: number
    logoImage: crest
    copyUserIdButton: copy
    renameButton: rename
    defaultLogoSprite: ":/club/logos/2.svg"
    implicitHeight: 430

    Panel { anchors.fill: parent }
    Item {
        id: emblem
        width: 330
        height: 330
        anchors { left: parent.left; leftMargin: 40; verticalCenter: parent.verticalCenter }
        Glow { radius: 165; color: Theme.gold; strength: 0.5; spread: 34; drop: 0 }
        Flat { anchors.fill: parent; radius: 165; color: Theme.surfaceLow }
        ImageElement { id: crest; anchors { fill: parent; margins: 22 } fit: ImageElement.Inside }
    }
    Caption {
        id: name
        size: 100
        weight: Font.Black
        leastScale: 0.5
        anchors { left: emblem.right; leftMargin: 50; right: actions.left; rightMargin: 30; top: parent.top; topMargin: 62 }
    }
    Row {
        spacing: 18
        anchors { left: emblem.right; leftMargin: 50; bottom: parent.bottom; bottomMargin: 92 }
        Icon { name: "whistle"; size: 58; tint: Theme.accent; anchors.verticalCenter: parent.verticalCenter }
        Caption { id: coach; weight: Font.Bold; width: Math.min(implicitWidth, 580); leastScale: 0.75 }
    }
    Row {
        spacing: 22
        anchors { right: actions.left; rightMargin: 24; bottom: parent.bottom; bottomMargin: 96 }
        Caption { text: "شناسه"; size: Theme.small; color: Theme.textSoft }
        Caption { id: number; size: Theme.small; weight: Font.Bold; color: Theme.textSoft }
    }
    Column {
        id: actions
        spacing: 26
        anchors { right: parent.right; rightMargin: 40; verticalCenter: parent.verticalCenter }
        IconButton { id: rename; symbol: "pen" }
        IconButton { id: copy; symbol: "copy" }
    }
}
