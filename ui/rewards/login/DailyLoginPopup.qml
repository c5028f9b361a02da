pragma ComponentBehavior: Bound
import QtQuick
import Foundation
import Screens.Rewards

DailyLoginPopupView {
    id: root
    // All seven days stay in sight.
    readonly property bool isShort: height < 3500
    blurBackdrop: backdrop
    rect: frame
    rowContainer: rows
    rowTemplate: Component { LoginDay { isShort: root.isShort } }
    backButton: frame.closeButton
    retry: frame.retry

    Backdrop { id: backdrop }
    PresentFrame {
        id: frame
        title: "ورود روزانه"
        paper: "green"
        emblem: ":/heroes/calendar.svg"
        room: root.height - 170
        Column { id: rows; width: parent.width; spacing: root.isShort ? 14 : 18 }
    }
}
