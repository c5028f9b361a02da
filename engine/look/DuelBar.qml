pragma ComponentBehavior: Bound
import QtQuick
import Engine

// Two sides of one number, growing from the middle. Home stands where reading starts; the better side is brighter.
GroupElement {
    id: root
    property real home: 0
    property real away: 0
    property color homeColor: Theme.pitchLight
    property color awayColor: Theme.info
    readonly property real most: Math.max(home + away, 0.0001)
    implicitHeight: 30
    implicitWidth: 1200
    component Half: Item {
        id: half
        property real share
        property color tone
        width: (root.width - 12) / 2
        height: root.height
        property real shown: share
        Behavior on shown { NumberAnimation { duration: 300; easing.type: Easing.OutCubic } }
        Rectangle { anchors.fill: parent; radius: height / 2; color: Theme.hollow }
    }
    Half {
        share: root.home / root.most
        anchors.left: parent.left
        PlateElement {
            anchors.right: parent.right
            width: Math.max(parent.width * parent.shown, parent.shown > 0 ? height : 0)
            height: parent.height
            radius: height / 2
            tone: Qt.lighter(root.homeColor, 1.15)
            toneDeep: root.homeColor
            rim: 0.6
            opacity: root.home >= root.away ? 1 : 0.6
        }
    }
    Half {
        share: root.away / root.most
        anchors.right: parent.right
        PlateElement {
            anchors.left: parent.left
            width: Math.max(parent.width * parent.shown, parent.shown > 0 ? height : 0)
            height: parent.height
            radius: height / 2
            tone: Qt.lighter(root.awayColor, 1.15)
            toneDeep: root.awayColor
            rim: 0.6
            opacity: root.away >= root.home ? 1 : 0.6
        }
    }
}
