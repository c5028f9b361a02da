import QtQuick
import Screens.Common

// Lets the server's art frame a `CardFace`.
BannerAssetView {
    required property CardFace face
    bannerImage: face.banner
    gemOutlineImage: face.outline
    shadowImage: face.shadow
}
