import QtQuick
import Engine
import Screens.Common

// A picture with a number beside it, small enough for a row of several.
CurrencyPrizeElement {
    id: root
    property int size: Theme.body
    image: picture
    amountText: number
    width: picture.width + number.width + 14
    height: size * 1.7
    ImageElement {
        id: picture
        width: root.height
        height: root.height
        fit: ImageElement.Inside
        anchors { left: parent.left; verticalCenter: parent.verticalCenter }
    }
    Caption { id: number; size: root.size; weight: Font.Black; anchors { left: picture.right; leftMargin: 14; verticalCenter: parent.verticalCenter } }
}
