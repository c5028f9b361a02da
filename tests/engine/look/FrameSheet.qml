import QtQuick
import Engine

// A popup whose hero stands in the light.
Item {
    LayoutMirroring.enabled: true
    LayoutMirroring.childrenInherit: true
    PageBackground {}
    Rectangle { anchors.fill: parent; color: Theme.dim; opacity: 0.62 }
    PopupFrame {
        title: "خروج از بازی"
        hero: ":/heroes/whistle.svg"
        closable: true
        anchors.centerIn: parent
        Column {
            width: parent.width
            spacing: Theme.margin
            Caption { width: parent.width; align: Text.AlignHCenter; text: "می‌خواهی از بازی خارج شوی؟"; color: Theme.textOnBlue }
            Row {
                width: parent.width
                spacing: Theme.space
                ConfirmButton { caption: "خروج"; width: (parent.width - Theme.space) / 2; implicitHeight: 200; size: 76; weight: Font.Black }
                SecondaryButton { caption: "می‌مانم"; width: (parent.width - Theme.space) / 2; implicitHeight: 200; size: 76 }
            }
        }
    }
}
