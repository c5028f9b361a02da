pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Foundation
import Screens.Rewards

QuestsPopupView {
    id: root
    blurBackdrop: backdrop
    rect: frame
    missionContainer: rows
    missionTemplate: Component { Mission { paper: "blue"; isOneOfMany: root.claimableCount > 1 } }
    backButton: frame.closeButton
    retry: frame.retry
    remainingTimeText: clock

    Backdrop { id: backdrop }
    PresentFrame {
        id: frame
        title: "جایزهٔ روزانه"
        paper: "blue"
        emblem: ":/prizes/present-blue.svg"
        room: root.height - 170
        TimeLeft {
            visible: root.timed
            Caption { text: "زمان باقی‌مانده تا جوایز جدید :"; size: 46; color: Theme.textSoft; anchors.verticalCenter: parent.verticalCenter }
            Caption { id: clock; size: 61; weight: Font.Black; color: Theme.clock; anchors.verticalCenter: parent.verticalCenter }
        }
        Column { id: rows; width: parent.width; spacing: 28 }
    }
}
