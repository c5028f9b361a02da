pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Foundation
import Screens.Mainmenu

ClubTabView {
    id: root
    managementTile: management
    comingSoonBoard: board
    readonly property real room: height - 236 - Theme.margin

    component Blueprint: ClubFacilityTile {
        id: plan
        required property string drawing
        required property string caption
        button: tap
        width: (board.width - 32) / 2
        height: (board.height - 32) / 2
        ButtonElement {
            id: tap
            anchors.fill: parent
            PressScale {}
            PlateElement { anchors.fill: parent; radius: 56; tone: Theme.plan; toneDeep: Theme.planDeep; rim: 0.3; depth: 14 }
            Flat { anchors { fill: parent; margins: 22; bottomMargin: 36 } radius: 36; color: "transparent"; edge: 3; edgeTone: Qt.alpha(Theme.info, 0.24) }
            ImageElement {
                source: ":/scenery/blueprint-" + plan.drawing + ".svg"
                fit: ImageElement.Inside
                anchors { fill: parent; margins: 36; bottomMargin: 134 }
            }
            Caption { text: plan.caption; weight: Font.Black; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 50 } }
        }
    }

    // The pitch does not shine between the tiles.
    Rectangle {
        anchors.fill: parent
        gradient: Gradient {
            GradientStop { position: 0; color: Qt.alpha(Theme.night, 0) }
            GradientStop { position: 0.5; color: Qt.alpha(Theme.night, 0.88) }
        }
    }
    ClubFacilityTile {
        id: management
        button: enter
        notifDot: phone
        anchors { top: parent.top; topMargin: 236; left: parent.left; right: parent.right; leftMargin: Theme.margin; rightMargin: Theme.margin }
        height: root.room * 0.435
        ButtonElement {
            id: enter
            anchors.fill: parent
            PressScale { pressedScale: 0.98 }
            PlateElement { id: plate; anchors.fill: parent; radius: 60; tone: Theme.row; toneDeep: Theme.rowDeep; rim: 0.35; depth: 14 }
            Item {
                anchors { fill: parent; margins: 8; bottomMargin: 22 }
                clip: true
                HeroLight { width: parent.width * 1.15; color: Theme.levelLight; strength: 0.55; anchors.centerIn: parent; anchors.verticalCenterOffset: -parent.height * 0.06 }
            }
            ImageElement {
                source: ":/scenery/clubhouse.svg"
                fit: ImageElement.Inside
                anchors { fill: parent; margins: 40; topMargin: 24; bottomMargin: parent.height * 0.17 }
            }
            Rectangle {
                anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 8; bottomMargin: 20 }
                height: parent.height * 0.4
                radius: 52
                gradient: Gradient {
                    GradientStop { position: 0; color: Qt.alpha(Theme.night, 0) }
                    GradientStop { position: 1; color: Qt.alpha(Theme.night, 0.9) }
                }
            }
            Column {
                anchors { left: parent.left; leftMargin: 56; bottom: parent.bottom; bottomMargin: 62 }
                spacing: 6
                Caption { text: "مدیریت باشگاه"; size: Theme.title; weight: Font.Black; anchors.left: parent.left }
                Caption { text: "نام، لوگو و پیراهن تیم"; size: Theme.small; color: Theme.textOnBlue; anchors.left: parent.left }
            }
            PlateElement {
                width: 400
                height: 170
                radius: 52
                tone: Theme.accent
                toneDeep: Theme.accentDeep
                rim: 0.45
                depth: 14
                anchors { right: parent.right; rightMargin: 50; bottom: parent.bottom; bottomMargin: 62 }
                Caption { text: "ورود"; size: Theme.heading; weight: Font.Black; color: Theme.accentInk; anchors.centerIn: parent; anchors.verticalCenterOffset: -7 }
            }
        }
        // It says what is missing: a phone number.
        GroupElement {
            id: phone
            width: 112
            height: 112
            anchors { left: parent.left; leftMargin: -26; top: parent.top; topMargin: -26 }
            Flat { anchors.fill: parent; radius: 56; color: Theme.danger; edge: 7; edgeTone: Theme.light }
            Icon { name: "phone"; size: 62; tint: Theme.light; anchors.centerIn: parent }
        }
    }
    HeadingLine {
        id: soon
        text: "به‌زودی در باشگاه تو"
        size: Theme.heading
        light: Theme.info
        anchors { horizontalCenter: parent.horizontalCenter; top: management.bottom; topMargin: 44 }
    }
    Item {
        id: board
        anchors { left: management.left; right: management.right; top: soon.bottom; topMargin: 36; bottom: parent.bottom; bottomMargin: Theme.margin }
        Grid {
            columns: 2
            spacing: 32
            Blueprint { drawing: "stadium"; caption: "ورزشگاه" }
            Blueprint { drawing: "camp"; caption: "کمپ تمرین" }
            Blueprint { drawing: "academy"; caption: "آکادمی" }
            Blueprint { drawing: "clinic"; caption: "مرکز پزشکی" }
        }
    }
}
