import QtQuick
import Engine
import Screens.Common
import Screens.Packs

// A player's card with his three emblems under his rating.
Item {
    id: root
    readonly property alias face: player
    readonly property alias banner: frame
    readonly property alias flag: country
    readonly property alias league: leagueLogo
    readonly property alias club: clubLogo
    implicitWidth: 1000
    implicitHeight: player.implicitHeight
    // It stands in the light: a shadow would be a dark rim.
    CardFace { id: player; width: root.width; Component.onCompleted: shadow.active = false }
    BannerAssetView { id: frame; size: BannerAssetView.Large; bannerImage: player.banner; gemOutlineImage: player.outline }
    Column {
        spacing: 20
        anchors { left: parent.left; leftMargin: root.width * 0.125; top: parent.top; topMargin: root.width * 0.34 }
        DissolvePicture { id: country; waving: true; width: 150; height: 112; fit: ImageElement.Inside }
        ImageElement { id: leagueLogo; width: 150; height: 132; fit: ImageElement.Inside }
        ImageElement { id: clubLogo; width: 150; height: 132; fit: ImageElement.Inside }
    }
}
