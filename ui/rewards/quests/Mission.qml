import QtQuick
import Engine
import Screens.Rewards

// A quest in its three sizes: to be done, to be claimed, and folded up once it is claimed.
OnboardingMissionRow {
    id: root
    property alias paper: gift.paper
    // Beside others that can be taken.
    property bool isOneOfMany: false
    readonly property real wanted: claimed ? 184 : claimable ? (isOneOfMany ? 690 : 780) : Math.max(440, words.height + 60)
    titleText: title
    descriptionText: description
    staticDescriptionText: how
    progressText: progress
    checkboxMarkIcon: mark
    rewardLabel: label
    currencyRowContainer: gift.container
    prizeTemplate: gift.prizeTemplate
    rewardButton: take
    claimedMarker: taken
    activeTextColor: Theme.text
    dimmedTextColor: claimable ? Theme.text : Theme.textOnBlue
    packFallbackSprite: ":/prizes/pack.svg"
    width: parent ? parent.width : 0
    height: wanted
    Behavior on height { enabled: root.wasSeen; NumberAnimation { duration: 250; easing.type: Easing.OutCubic } }

    PlateElement {
        visible: !root.claimable
        anchors.fill: parent
        radius: 44
        tone: root.claimed ? Theme.gainedTone : Theme.surfaceHigh
        toneDeep: root.claimed ? Theme.gainedDeep : Theme.surface
        rim: 0.14
    }
    OpenCard { visible: root.claimable; anchors.fill: parent; radius: 44; source: Qt.point(340, 330) }

    Item {
        id: check
        width: 144
        height: root.claimed ? 130 : 144
        anchors { left: parent.left; leftMargin: 30; verticalCenter: parent.verticalCenter; verticalCenterOffset: progress.active ? -36 : 0 }
        Flat { anchors.fill: parent; radius: 72; color: Theme.surfaceLow; edge: 8; edgeTone: Theme.wrapLight }
        GroupElement { id: mark; width: parent.width; height: width; anchors.centerIn: parent; onVisibleChanged: if (visible) seal.stamp(); Seal { id: seal; size: mark.width } }
        Caption { id: progress; size: 62; weight: Font.Black; anchors { horizontalCenter: parent.horizontalCenter; top: parent.bottom; topMargin: 2 } }
    }
    Column {
        id: words
        spacing: 8
        anchors { left: check.right; leftMargin: 36; right: root.claimed ? taken.left : root.claimable ? take.left : gift.left; rightMargin: 30; verticalCenter: parent.verticalCenter }
        Caption { id: title; width: parent.width; wrap: Text.WordWrap; size: root.claimable ? 78 : root.claimed ? 56 : Theme.heading; weight: Font.Black }
        Caption { id: how; text: "چطور؟"; width: parent.width; size: Theme.tiny; weight: Font.Bold; color: Theme.gold }
        Caption { id: description; width: parent.width; wrap: Text.WordWrap; size: Theme.small; opacity: 0.72 }
    }

    Gift {
        id: gift
        visible: !root.claimed
        form: root.claimable ? Gift.Form.Open : Gift.Form.Wrapped
        caption: root.claimable ? "" : label.text
        width: root.claimable ? (root.isOneOfMany ? 350 : 430) : 460
        anchors { right: parent.right; rightMargin: root.claimable ? 140 : 36; top: parent.top; topMargin: root.claimable ? 40 : (parent.height - height) / 2 }
    }
    GameButton {
        id: take
        visible: root.claimable
        tone: Theme.accent
        toneDeep: Theme.accentDeep
        glows: true
        width: 640
        height: 180
        anchors { right: parent.right; rightMargin: 36; bottom: parent.bottom; bottomMargin: 40 }
        Caption { id: label; size: 76; weight: Font.Black; color: Theme.accentInk; anchors.centerIn: parent }
    }
    GroupElement {
        id: taken
        width: row.width
        height: row.height
        anchors { right: parent.right; rightMargin: 44; verticalCenter: parent.verticalCenter }
        Row {
            id: row
            spacing: 24
            Icon { name: "present"; size: 76; tint: Theme.gained; anchors.verticalCenter: parent.verticalCenter }
            Caption { text: label.text; size: Theme.small; weight: Font.Bold; color: Theme.gained; anchors.verticalCenter: parent.verticalCenter }
        }
    }
}
