import QtQuick
import Screens.Shop

// A currency or another good on the shelf.
ShopElementPresenter {
    view: face
    width: 464
    height: 640
    ProductFace { id: face; anchors.fill: parent }
}
