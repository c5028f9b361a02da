import QtQuick
import Engine

// How a man is, as a lamp: green when all is well, and a sign for what is wrong. A ban is the card itself.
Item {
    id: root
    property string sign: "fit"
    readonly property var look: ({
        fit: [Theme.pitchLight, "check"],
        hurt: [Theme.accentDeep, "injury"],
        injured: [Theme.danger, "plus"],
        expiring: [Theme.accentDeep, "contract"],
        expired: [Theme.danger, "contract"],
        banned: [Theme.danger, ""],
        barrier: [Theme.danger, "close"],
        notice: [Theme.accentDeep, "warning"]
    })[sign]
    implicitWidth: 76
    implicitHeight: width
    Glow { radius: root.width / 2; color: root.look[0]; strength: root.sign === "fit" ? 0.3 : 0.55; spread: root.width * 0.2; drop: 0 }
    PlateElement {
        visible: root.sign !== "banned"
        anchors.fill: parent
        radius: width / 2
        tone: root.look[0]
        toneDeep: Qt.darker(root.look[0], 1.35)
        rim: root.sign === "fit" ? 0.35 : 1
    }
    Icon { visible: root.sign !== "banned"; name: root.look[1]; size: root.width * 0.58; anchors.centerIn: parent }
    ImageElement { visible: root.sign === "banned"; source: ":/matchday/red-card.svg"; width: root.width * 1.2; height: width; anchors.centerIn: parent }
}
