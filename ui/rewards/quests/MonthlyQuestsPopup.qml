import QtQuick
import Engine
import Foundation
import Screens.Rewards

QuestsPopupView {
    id: root
    blurBackdrop: backdrop
    rect: frame
    missionContainer: rows
    missionTemplate: Component { MonthCard {} }
    backButton: frame.closeButton
    retry: frame.retry
    remainingTimeText: left

    Backdrop { id: backdrop }
    PresentFrame {
        id: frame
        title: "ماموریت ماه"
        paper: "red"
        emblem: ":/heroes/crown.svg"
        room: root.height - 170
        TimeLeft {
            visible: root.timed
            Caption { id: left; size: 60; weight: Font.Black; color: Theme.gold; anchors.verticalCenter: parent.verticalCenter }
            Caption { text: "مانده"; size: 46; color: Theme.textSoft; anchors.verticalCenter: parent.verticalCenter }
        }
        Column { id: rows; width: parent.width; spacing: 28 }
    }
}
