import QtQuick
import Foundation
import Screens.Rewards

DailyLoginPopupView {
    id: root
    blurBackdrop: backdrop
    rect: frame
    rowContainer: rows
    rowTemplate: Component { LoginDay {} }
    backButton: frame.closeButton

    Backdrop { id: backdrop }
    PresentFrame {
        id: frame
        title: "ورود روزانه"
        paper: "green"
        emblem: ":/heroes/calendar.svg"
        room: root.height - 170
        Column { id: rows; width: parent.width; spacing: 18 }
    }
}
