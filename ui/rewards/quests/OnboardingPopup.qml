pragma ComponentBehavior: Bound
import QtQuick
import Foundation
import Screens.Rewards

QuestsPopupView {
    id: root
    blurBackdrop: backdrop
    rect: frame
    missionContainer: rows
    missionTemplate: Component { Mission { paper: "violet"; isOneOfMany: root.claimableCount > 1 } }
    backButton: frame.closeButton
    retry: frame.retry

    Backdrop { id: backdrop }
    PresentFrame {
        id: frame
        title: "قدم‌های اول"
        paper: "violet"
        emblem: ":/heroes/whistle.svg"
        room: root.height - 170
        Column { id: rows; width: parent.width; spacing: 28 }
    }
}
