import QtQuick
import Screens.Shop

// A pack on the shelf.
PackElementPresenter {
    view: face
    width: 536
    height: 800
    ProductFace { id: face; opens: true; anchors.fill: parent }
}
