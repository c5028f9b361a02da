import QtQuick
import Engine

// How a man is, as a lamp: green when all is well, and for what is wrong the sign that his card wears, too.
Item {
    id: root
    property string sign: "fit"
    readonly property var look: ({
        fit: [Theme.pitchLight, "check"],
        hurt: [Theme.accentDeep, "", ":/squad/injury-minor.svg"],
        injured: [Theme.danger, "", ":/squad/injury-severe.svg"],
        expiring: [Theme.accentDeep, "", ":/squad/contract-expiring.svg"],
        expired: [Theme.danger, "", ":/squad/contract-expired.svg"],
        banned: [Theme.danger, "", ":/matchday/red-card.svg"],
        barrier: [Theme.danger, "close"],
        notice: [Theme.accentDeep, "warning"]
    })[sign]
    implicitWidth: 76
    implicitHeight: width
    Glow { radius: root.width / 2; color: root.look[0]; strength: root.sign === "fit" ? 0.3 : 0.55; spread: root.width * 0.2; drop: 0 }
    PlateElement {
        visible: root.look[1] !== ""
        anchors.fill: parent
        radius: width / 2
        tone: root.look[0]
        toneDeep: Qt.darker(root.look[0], 1.35)
        rim: root.sign === "fit" ? 0.35 : 1
    }
    Icon { name: root.look[1]; size: root.width * 0.58; anchors.centerIn: parent }
    ImageElement { source: root.look[2] ?? ""; width: root.width * 1.2; height: width; anchors.centerIn: parent }
}
