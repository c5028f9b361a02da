import QtQuick
import Engine
import Foundation
import Screens.Common

Item {
    LayoutMirroring.enabled: true
    LayoutMirroring.childrenInherit: true
    PageBackground {}

    
    component ServerCard: Item {
        id: card
        property alias banner: frame
        property alias face: drawing
        property alias injury: mark
        width: 480
        height: drawing.height
        CardFace { id: drawing; width: parent.width }
        CardBanner { id: frame; face: drawing; size: BannerAssetView.Large; severeInjuryIndicators: [mark] }
        GroupElement {
            id: mark
            active: false
            width: 110; height: 110
            anchors { right: parent.right; top: parent.top; topMargin: 70; rightMargin: 36 }
            Medallion { anchors.fill: parent; name: "injury"; light: Theme.danger; tone: Theme.danger; ink: Theme.light }
        }
    }

    Column {
        anchors { fill: parent; margins: Theme.margin }
        spacing: Theme.space
        Caption { text: "کارت بازیکنان"; size: Theme.title; weight: Font.Black; width: parent.width }
        Item {
            // The best card stands in front.
            width: parent.width
            height: 1260
            ServerCard { objectName: "card1"; width: 620; rotation: -7; x: 40; y: 250 }
            ServerCard { objectName: "card2"; width: 620; rotation: 7; x: parent.width - width - 40; y: 250 }
            ServerCard {
                objectName: "card3"
                width: 840
                anchors.horizontalCenter: parent.horizontalCenter
                face.shines: true
            }
        }
        Caption { text: "ستاره‌های این بسته"; size: Theme.heading; weight: Font.Bold; width: parent.width }
        FeaturedPlayers { objectName: "featured"; cardWidth: 395; width: parent.width }
        FeaturedPlayers { objectName: "unseen"; cardWidth: 310; width: parent.width }
        Caption { text: "پست‌ها"; size: Theme.heading; weight: Font.Bold; width: parent.width }
        Row { id: chips; objectName: "chips"; spacing: Theme.gap; width: parent.width }
        Panel {
            width: parent.width
            height: 230
            padding: Theme.space
            Caption { text: "انرژی"; size: Theme.small; color: Theme.textSoft; anchors { left: parent.left; top: parent.top } }
            Row {
                width: parent.width
                anchors.bottom: parent.bottom
                spacing: Theme.space
                Repeater {
                    model: [["#63a032", 0.9], ["#f0b800", 0.5], ["#fa0000", 0.2]]
                    ProgressBar { required property var modelData; width: (parent.width - 2 * Theme.space) / 3; value: modelData[1]; from: modelData[0]; to: modelData[0] }
                }
            }
        }
    }
    Component { id: chip; PositionIcon { height: 76 } }
    property Component positionChip: chip
}
