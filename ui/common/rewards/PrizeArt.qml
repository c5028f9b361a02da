import QtQuick
import Engine

// A prize in the store's own art: the more there is of a currency, the more one sees. Any other picture stays as it is.
Item {
    id: root
    property string amount
    readonly property alias picture: sign
    readonly property string currency: {
        const found = /prizes\/(coin|money|token|energy|stamina|health)\.svg$/.exec(sign.source);
        return found ? found[1] : "";
    }
    readonly property int heap: {
        const steps = { coin: [5, 50, 150, 400], money: [200, 2000, 10000, 50000], token: [5, 12, 60, 200] }[currency] ?? [1, 5, 15, 40];
        const number = Number(amount.replace(/[^0-9]/g, ""));
        return 1 + steps.filter(step => number >= step).length;
    }
    SoftLight { anchors.centerIn: parent; width: parent.width * 1.3; height: width; color: Qt.alpha(Theme.accent, 0.16) }
    ImageElement { id: sign; fit: ImageElement.Inside; anchors.fill: parent; opacity: root.currency ? 0 : 1 }
    ImageElement { visible: root.currency !== ""; source: root.currency ? ":/goods/" + root.currency + "-" + root.heap + ".svg" : ""; fit: ImageElement.Inside; anchors.fill: parent }
}
