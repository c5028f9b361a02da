import QtQuick
import Screens.Common

// A player of a strip.
PlayerElement {
    id: root
    playerImage: face.photo
    bannerImage: face.banner
    nameTxt: face.nameText
    ratingTxt: face.ratingText
    positionElement: face.positionChip
    positionIconsContainer: face.positions
    implicitWidth: 420
    implicitHeight: face.implicitHeight
    CardFace { id: face; width: root.width }
}
