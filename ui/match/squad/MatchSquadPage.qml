import QtQuick
import Engine
import Screens.Common
import Screens.Match

MatchSquadPageView {
    id: root
    readonly property bool isShort: height < 3500
    board: pitch
    titleTxt: title
    subtitleTxt: reason
    remainingSubstitutionsTxt: count
    remainingCountFontSize: 110
    backButton: back
    startHalfButton: start
    confirmCancelContainer: decision
    confirmButton: confirm
    cancelButton: cancel

    PageBackground {}
    Rectangle { color: Theme.surfaceLow; anchors { left: parent.left; right: parent.right; top: pitch.bottom; bottom: parent.bottom } }
    Item {
        id: top
        width: parent.width
        height: root.isShort ? 250 : 344
        Column {
            anchors { centerIn: parent; verticalCenterOffset: root.isShort ? 0 : 22 }
            Caption { id: title; size: Theme.title; weight: Font.Black; anchors.horizontalCenter: parent.horizontalCenter }
            Caption { id: reason; size: 46; weight: Font.Bold; color: Theme.dangerSoft; anchors.horizontalCenter: parent.horizontalCenter }
        }
        IconButton { id: back; symbol: "back"; anchors { left: parent.left; leftMargin: 44; verticalCenter: parent.verticalCenter; verticalCenterOffset: root.isShort ? 0 : 22 } }
    }
    SquadBoard {
        id: pitch
        inMatch: true
        benchCardWidth: root.isShort ? 270 : 352
        anchors { left: parent.left; right: parent.right; top: top.bottom; bottom: foot.top; bottomMargin: 24 }
        corner: Panel {
            anchors.fill: parent
            Item {
                id: sign
                width: 92
                height: 92
                anchors { left: parent.left; leftMargin: 36; verticalCenter: parent.verticalCenter }
                Flat { anchors.fill: parent; radius: 46; color: root.remaining > 0 ? Theme.info : Theme.danger }
                Row {
                    anchors.centerIn: parent
                    ImageElement { source: ":/squad/up.svg"; width: 36; height: 46 }
                    ImageElement { source: ":/squad/down.svg"; width: 36; height: 46 }
                }
            }
            Caption { id: count; markup: true; size: 50; weight: Font.Bold; anchors { left: sign.right; leftMargin: 24; verticalCenter: parent.verticalCenter } }
        }
    }
    Item {
        id: foot
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; leftMargin: 44; rightMargin: 44; bottomMargin: root.isShort ? 36 : 64 }
        height: 156
        Caption { text: "یک تعویضی را روی بازیکن داخل زمین بکش"; visible: back.active; size: 48; color: Theme.textSoft; anchors.centerIn: parent }
        PrimaryButton { id: start; icon: "whistle"; caption: "شروع نیمه دوم"; size: 68; weight: Font.Black; anchors.fill: parent }
        GroupElement {
            id: decision
            anchors.fill: parent
            onActiveChanged: if (active) rise.restart()
            ParallelAnimation {
                id: rise
                NumberAnimation { target: answers; property: "opacity"; from: 0; to: 1; duration: 180 }
                NumberAnimation { target: answers; property: "y"; from: 40; to: 0; duration: 180; easing.type: Easing.OutCubic }
            }
            Row {
                id: answers
                width: parent.width
                height: parent.height
                spacing: Theme.gap
                ConfirmButton { id: confirm; icon: "check"; caption: "تایید تغییرات"; width: (parent.width - Theme.gap) * 0.62 }
                SecondaryButton { id: cancel; caption: "انصراف"; width: (parent.width - Theme.gap) * 0.38 }
            }
        }
    }
}
