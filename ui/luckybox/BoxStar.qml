import QtQuick
import Engine

// One of the stars on the drum. Its light comes first.
Item {
    width: 256
    height: 256
    SoftLight { width: 500; height: 500; color: Qt.alpha(Theme.accent, 0.36); anchors.centerIn: parent }
    ImageElement { source: ":/luckybox/star.svg"; anchors.fill: parent }
}
