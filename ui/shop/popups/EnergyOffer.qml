import QtQuick
import Engine
import Screens.Common
import Screens.Shop

// One way to refill energy.
EnergyElementPresenter {
    id: root
    property string picture
    property color light: Theme.accent
    view: face
    implicitHeight: 400
    EnergyElementView {
        id: face
        anchors.fill: parent
        ad: advert
        coin: coins
        titleText: title
        usedCountText: used
        PlateElement { anchors.fill: parent; radius: Theme.radius; tone: Theme.row; toneDeep: Theme.rowDeep; rim: 0.3 }
        SoftLight { width: 460; height: 400; anchors.centerIn: sign; color: Qt.alpha(root.light, 0.22) }
        ImageElement {
            id: sign; source: ":/heroes/" + root.picture + ".svg"; fit: ImageElement.Inside; width: 280; height: 344
            anchors { left: parent.left; leftMargin: 48; verticalCenter: parent.verticalCenter }
        }
        Column {
            anchors { left: sign.right; leftMargin: 34; verticalCenter: parent.verticalCenter }
            Caption { id: title; size: 96; weight: Font.Black }
            Row {
                spacing: 16
                visible: used.text !== ""
                anchors.left: parent.left
                Caption { text: "امروز"; size: Theme.small; color: Theme.textOnBlue }
                Caption { id: used; size: Theme.small; weight: Font.Black }
            }
        }
        PurchaseButton { id: advert; kind: PriceButton.Advert; width: 500; height: 200; size: 72; anchors { right: parent.right; rightMargin: Theme.space; verticalCenter: parent.verticalCenter } }
        PurchaseButton { id: coins; width: 500; height: 200; size: 80; anchors { right: parent.right; rightMargin: Theme.space; verticalCenter: parent.verticalCenter } }
    }
}
