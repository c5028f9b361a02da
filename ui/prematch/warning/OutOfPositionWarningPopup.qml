import QtQuick
import Engine
import Foundation
import Screens.Common
import Screens.Prematch

OutOfPositionWarningPopupView {
    id: root
    blurBackdrop: backdrop
    rect: frame
    playerContainer: players
    playerTemplate: Component { SquadCard { width: 452 } }
    startMatchButton: start
    manageSquadButton: manage

    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        title: "سر جای خودشان نیستند!"
        icon: "warning"
        width: 1640
        anchors.centerIn: parent
        Column {
            width: parent.width
            spacing: Theme.space
            Caption { text: "بازیکن خارج از پست خودش، بخشی از قدرتش را از دست می‌دهد."; size: Theme.small; color: Theme.textSoft; width: parent.width; wrap: Text.Wrap; align: Text.AlignHCenter }
            Scroller {
                id: scroll
                width: parent.width
                // A row that shows by half says that there are more.
                height: Math.min(players.height, root.height < 3500 ? 1000 : 1450)
                Flow {
                    id: players
                    readonly property int perRow: Math.max(1, Math.min(3, players.visibleChildren.length))
                    width: perRow * 452 + (perRow - 1) * 52
                    spacing: 52
                    anchors.horizontalCenter: parent.horizontalCenter
                }
            }
            PrimaryButton { id: manage; caption: "مدیریت ترکیب"; width: parent.width; height: 184 }
            SecondaryButton { id: start; caption: "با همین ترکیب"; width: parent.width; height: 150 }
        }
    }
}
