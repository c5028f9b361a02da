import QtQuick
import Engine
import Foundation

ConfirmPopupView {
    id: root
    blurBackdrop: backdrop
    rect: frame
    titleText: frame.titleCaption
    messageText: message
    yesNoGroup: choice
    yesButton: yes
    noButton: no
    infoGroup: notice
    okButton: ok
    picture: goods

    Backdrop { id: backdrop }
    PopupFrame {
        id: frame
        hero: root.isForSale ? "" : ":/heroes/whistle.svg"
        heroSize: root.isForSale ? 820 : 620
        heroContent: Item { visible: root.isForSale; anchors.fill: parent; ImageElement { id: goods; fit: ImageElement.Inside; anchors.fill: parent } }
        width: 1500
        anchors.centerIn: parent
        Column {
            width: parent.width
            spacing: Theme.margin
            Caption {
                id: message
                width: parent.width
                align: Text.AlignHCenter
                wrap: Text.WordWrap
                markup: true
                color: Theme.textOnBlue
                lineHeight: 1.25
            }
            GroupElement {
                id: choice
                width: parent.width
                height: yes.height
                PrimaryButton {
                    id: yes
                    anchors.left: parent.left
                    width: (parent.width - Theme.space) / 2
                    height: 200
                    size: 72
                    weight: Font.Black
                    radius: 56
                    depth: 18
                    caption: root.yesCaption
                    end: PriceCapsule { text: root.price; size: 60; visible: text !== ""; anchors.verticalCenter: parent.verticalCenter }
                }
                SecondaryButton { id: no; anchors.right: parent.right; width: yes.width; height: 200; size: 72; radius: 56; depth: 18; caption: root.noCaption }
            }
            GroupElement {
                id: notice
                width: parent.width
                height: ok.height
                GameButton {
                    id: ok
                    width: parent.width * 0.6
                    height: 200
                    size: 72
                    weight: Font.Black
                    radius: 56
                    depth: 18
                    anchors.horizontalCenter: parent.horizontalCenter
                    caption: root.okCaption
                    glows: true
                    tone: root.danger ? Theme.danger : Theme.accent
                    toneDeep: root.danger ? Theme.dangerDeep : Theme.accentDeep
                    ink: root.danger ? Theme.text : Theme.accentInk
                }
            }
        }
    }
}
