import QtQuick
import Engine
import Screens.Rewards

// One present of a day, in a cell of its row or, today, standing open over its button.
DailyLoginRewardCell {
    id: root
    property bool isLarge: false
    property bool isShort: false
    property bool isForAdvert: false
    showAdGlyph: isForAdvert
    property alias paper: gift.paper
    readonly property bool isWaiting: !claimable && !claimed
    rewardContainer: gift.container
    prizeTemplate: gift.prizeTemplate
    rewardGroup: gift
    claimButton: claim
    claimLabel: label
    adGlyph: glyph
    packFallbackSprite: ":/prizes/pack.svg"
    height: isLarge ? (isShort ? 690 : 760) : isShort ? 186 : 226

    PlateElement {
        visible: !root.isLarge
        anchors.fill: parent
        radius: 36
        tone: root.claimed ? Theme.gainedTone : Theme.surfaceLow
        toneDeep: root.claimed ? Theme.gainedDeep : Theme.surfaceLow
        rim: 0.06
    }
    Gift {
        id: gift
        form: root.isLarge ? Gift.Form.Open : Gift.Form.Row
        faded: root.claimed || root.isWaiting
        width: root.isLarge ? (root.isShort ? 415 : 480) : root.width - 60 - side.width
        // Its size changes with its form, so it stands by numbers: its row begins at the right.
        x: root.isLarge ? (root.width - width) / 2 : root.width - width - 28
        y: root.isLarge ? 0 : (root.height - height) / 2
    }

    // What can be done about it stands at the cell's end, or under the present.
    Item {
        id: side
        width: root.isLarge ? root.width - 24 : root.claimable ? 330 : 230
        height: root.isLarge ? 196 : root.height
        x: root.isLarge ? (root.width - width) / 2 : 0
        anchors.bottom: parent.bottom
        Rectangle {
            // A ribbon with a padlock for a seal.
            visible: root.isWaiting && !root.isLarge
            anchors.fill: parent
            color: Theme.surfaceHigh
            Flat { width: 4; height: parent.height; color: Theme.wrapLight; anchors.left: parent.left }
        }
        GameButton {
            id: claim
            visible: root.claimable || root.isLarge && !root.claimed
            tone: root.isForAdvert ? Theme.advert : Theme.accent
            toneDeep: root.isForAdvert ? Theme.advertDeep : Theme.accentDeep
            glows: true
            width: root.isLarge ? parent.width : 310
            height: root.isLarge ? 196 : 152
            anchors.centerIn: parent
        }
        Grid {
            // Locked and claimed cells carry their word under a seal.
            rows: root.claimable || root.isLarge ? 1 : 2
            flow: root.claimable || root.isLarge ? Grid.LeftToRight : Grid.TopToBottom
            horizontalItemAlignment: Grid.AlignHCenter
            verticalItemAlignment: Grid.AlignVCenter
            spacing: root.claimable || root.isLarge ? 20 : 6
            anchors { centerIn: parent; verticalCenterOffset: root.claimable || root.isLarge ? -6 : 0 }
            Item {
                visible: !root.claimable && !root.isLarge
                width: 100
                height: 100
                Seal { visible: root.claimed; size: 100 }
                PlateElement { visible: root.isWaiting; anchors.fill: parent; radius: 50; tone: Theme.wrapLight; toneDeep: Theme.wrapDeep; rim: 0.5 }
                Icon { visible: root.isWaiting; name: "lock"; size: 56; tint: Theme.light; anchors.centerIn: parent }
            }
            Row {
                spacing: root.isLarge ? 24 : 12
                Icon {
                    id: glyph
                    name: "video"
                    size: label.size * 1.2
                    tint: label.color
                    anchors.verticalCenter: parent.verticalCenter
                }
                Caption {
                    id: label
                    size: root.isLarge ? (root.claimed ? 76 : 84) : root.claimable ? Theme.body : Theme.tiny
                    weight: root.isLarge || root.claimable ? Font.Black : Font.Medium
                    color: root.claimed ? Theme.gained : root.isWaiting ? Theme.textSoft : root.isForAdvert ? Theme.light : Theme.accentInk
                }
            }
        }
    }
    Seal {
        id: stampOfToday; visible: root.isLarge && root.claimed; onVisibleChanged: if (visible) stamp(); size: 230
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 200 }
    }
}
