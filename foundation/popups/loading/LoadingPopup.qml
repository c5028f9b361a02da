import QtQuick
import Engine
import Foundation

LoadingPopupView {
    spinner: ball
    GroupElement {
        anchors.fill: parent
        blocksInput: true
        Rectangle { anchors.fill: parent; color: Theme.dim; opacity: 0.6 }
        Glow { anchors.centerIn: parent; anchors.fill: undefined; width: 240; height: 240; radius: 120; color: Theme.pitchLight; strength: 0.5; spread: 60; drop: 0 }
        Rectangle { anchors.centerIn: parent; width: 240; height: 240; radius: 120; color: Theme.nightSoft }
        Icon { id: ball; name: "ball"; size: 170; anchors.centerIn: parent }
    }
}
