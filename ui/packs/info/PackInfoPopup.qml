pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Foundation
import Screens.Common
import Screens.Packs

PackInfoPopupView {
    id: root
    blurBackdrop: backdrop
    rect: frame
    packNameTxt: frame.titleCaption
    descriptionTxt: description
    packImage: wrapper
    closeButton: frame.closeButton
    featuredPlayersView: stars

    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        width: 1640
        closable: true
        anchors.centerIn: parent
        Column {
            width: parent.width
            spacing: 44
            Item {
                width: parent.width
                height: 500
                Well { radius: Theme.radius; anchors.fill: parent }
                SoftLight { visible: wrapper.active; width: 760; height: width; anchors.centerIn: wrapper; color: Qt.alpha(Theme.accent, 0.25) }
                // It stands out of the hollow, above and below.
                ImageElement { id: wrapper; fit: ImageElement.Inside; width: 420; height: 570; rotation: 6; anchors { left: parent.left; leftMargin: 64; verticalCenter: parent.verticalCenter } }
                Caption {
                    id: description
                    size: 64
                    weight: Font.Bold
                    wrap: Text.Wrap
                    lines: 5
                    align: wrapper.active ? Text.AlignLeft : Text.AlignHCenter
                    anchors { left: wrapper.active ? wrapper.right : parent.left; right: parent.right; leftMargin: 64; rightMargin: 64; verticalCenter: parent.verticalCenter }
                }
            }
            FeaturedPlayersView {
                id: stars
                playersContainer: players
                playerElement: Component { PlayerCard { width: 350 } }
                width: parent.width
                height: scroll.y + scroll.height
                Row {
                    id: heading
                    spacing: 20
                    anchors.left: parent.left
                    Icon { name: "star"; tint: Theme.gold; size: 76; anchors.verticalCenter: parent.verticalCenter }
                    Caption { text: "ستاره‌های این بسته"; size: 64; weight: Font.Black; anchors.verticalCenter: parent.verticalCenter }
                }
                Scroller {
                    id: scroll
                    width: parent.width
                    // A row that shows by half says that there are more.
                    height: Math.min(players.height, root.height < 3500 ? 800 : 1310)
                    anchors { top: heading.bottom; topMargin: 30 }
                    Flow { id: players; width: parent.width; spacing: 30 }
                }
            }
        }
    }
}
