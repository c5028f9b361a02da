import QtQuick
import Engine
import Screens.Shop

// One way to refill energy.
EnergyElementPresenter {
    id: root
    property string picture
    view: face
    implicitHeight: 240
    EnergyElementView {
        id: face
        anchors.fill: parent
        ad: advert
        coin: coins
        titleText: title
        usedCountText: used
        Well { anchors.fill: parent; radius: Theme.radius }
        Medallion { id: sign; width: 160; name: root.picture; light: Theme.gold; anchors { left: parent.left; leftMargin: Theme.space; verticalCenter: parent.verticalCenter } }
        Column {
            anchors { left: sign.right; leftMargin: Theme.space; verticalCenter: parent.verticalCenter }
            Caption { id: title; weight: Font.Bold }
            Row {
                spacing: 16
                visible: used.text !== ""
                Caption { text: "امروز"; size: Theme.tiny; color: Theme.textFaint }
                Caption { id: used; size: Theme.tiny; color: Theme.textSoft; weight: Font.Bold }
            }
        }
        PurchaseButton { id: advert; width: 440; height: 140; icon: "video"; iconTint: Theme.light; tone: Theme.pitchLight; toneDeep: Theme.pitch; anchors { right: parent.right; rightMargin: Theme.space; verticalCenter: parent.verticalCenter } }
        PurchaseButton { id: coins; width: 440; height: 140; icon: "coin"; anchors { right: parent.right; rightMargin: Theme.space; verticalCenter: parent.verticalCenter } }
    }
}
