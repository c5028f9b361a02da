import QtQuick
import Screens.Common
import Screens.Club

// One of the best men, with his level on a small shield.
ClubBestPlayerElement {
    id: root
    banner: CardBanner { face: face }
    playerImage: face.photo
    nameText: face.nameText
    ratingText: face.ratingText
    rankText: level.number
    positionTemplate: face.positionChip
    positionContainer: face.positions
    height: face.implicitHeight
    CardFace { id: face; width: root.width }
    RankShield { id: level; width: root.width * 0.24; anchors { right: parent.right; rightMargin: -4; top: parent.top; topMargin: root.height * 0.08 } }
}
