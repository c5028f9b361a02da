import QtQuick
import Engine
import Screens.Rewards

// A quest of the month, with the pack that it earns.
MonthlyQuestCardElement {
    id: root
    titleText: title
    progressText: progress
    progressFill: bar
    packImage: pack
    claimButton: claim
    claimedBadge: badge
    packFallbackSprite: ":/prizes/pack.svg"
    width: parent ? parent.width : 0
    height: claimed ? 480 : claimable ? 880 : 580
    Behavior on height { enabled: root.wasSeen; NumberAnimation { duration: 250; easing.type: Easing.OutCubic } }

    PlateElement {
        visible: !root.claimable
        anchors.fill: parent
        radius: 44
        tone: root.claimed ? Theme.gainedTone : Theme.surfaceHigh
        toneDeep: root.claimed ? Theme.gainedDeep : Theme.surface
        rim: 0.14
    }
    OpenCard { visible: root.claimable; anchors.fill: parent; radius: 44; source: Qt.point(320, 420) }

    Item {
        id: prize
        width: root.claimable ? 520 : 420
        anchors { right: parent.right; rightMargin: 60; top: parent.top; bottom: parent.bottom }
        ImageElement { visible: root.claimable; source: ":/prizes/open-red-back.svg"; width: parent.width; height: width * 560 / 600; anchors { bottom: parent.bottom; bottomMargin: 56 } }
        ImageElement {
            id: pack
            fit: ImageElement.Inside
            width: height * 0.75
            height: root.claimed ? 380 : 460
            rotation: -5
            anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.verticalCenter; verticalCenterOffset: root.claimable ? -130 : 0 }
        }
        ImageElement { visible: root.claimable; source: ":/prizes/open-red-front.svg"; width: parent.width; height: width * 560 / 600; anchors { bottom: parent.bottom; bottomMargin: 56 } }
        ImageElement { visible: root.claimable; source: ":/prizes/bow.svg"; width: 230; height: 164; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 330 } }
        GroupElement { id: badge; width: 210; height: 210; anchors.centerIn: parent; onVisibleChanged: if (visible) seal.stamp(); Seal { id: seal; size: 210 } }
    }

    Column {
        anchors { left: parent.left; leftMargin: 48; right: prize.left; rightMargin: 50; verticalCenter: parent.verticalCenter }
        spacing: root.claimable ? 48 : 32
        Caption { id: title; width: parent.width; size: root.claimable ? 92 : 76; weight: Font.Black; leastScale: 0.6 }
        Item {
            width: parent.width
            height: root.claimable ? 104 : 88
            Flat { anchors.fill: parent; radius: height / 2; color: Theme.surfaceLow; edge: 5; edgeTone: Theme.wrapLight }
            PlateElement {
                id: bar
                // It grows from where reading starts.
                anchors { left: parent.left; top: parent.top; bottom: parent.bottom; margins: 6 }
                width: Math.max((parent.width - 12) * root.fill, height)
                radius: height / 2
                tone: root.claimable ? Theme.goldLight : Theme.sealLight
                toneDeep: root.claimable ? Theme.accent : Theme.pitch
                rim: 0.5
            }
            Caption { id: progress; size: root.claimable ? 70 : 58; weight: Font.Black; edged: !root.claimable; color: root.claimable ? Theme.accentInk : Theme.text; anchors.centerIn: parent }
        }
        GameButton {
            id: claim
            tone: Theme.accent
            toneDeep: Theme.accentDeep
            glows: true
            caption: "دریافت"
            ink: Theme.accentInk
            weight: Font.Black
            size: root.claimable ? 76 : 56
            width: parent.width
            height: root.claimable ? 190 : 130
        }
        Caption { visible: root.claimed; text: "دریافت شد"; width: parent.width; size: 56; weight: Font.Bold; color: Theme.gained }
    }
}
