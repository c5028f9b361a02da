import QtQuick
import Screens.Common

// A picture with a number beside it, small enough for a row of several.
CurrencyPrizeElement {
    property alias size: sign.size
    image: sign.picture
    amountText: sign.number
    width: sign.width
    height: sign.height
    PrizeSign { id: sign }
}
