import QtQuick
import Engine

// A page of the game for popups to lie over.
PageBackground {
    id: root
    LayoutMirroring.enabled: true
    LayoutMirroring.childrenInherit: true
    Plinth {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: words.top; bottomMargin: Theme.space }
        stageWidth: 1040
        stageHeight: 1300
        ImageElement { source: ":/prizes/cup-gold.svg"; anchors.fill: parent }
    }
    Column {
        id: words
        anchors { horizontalCenter: parent.horizontalCenter; bottom: button.top; bottomMargin: Theme.margin }
        Caption { text: "جام منتظر توست!"; size: Theme.hero; weight: Font.Black; anchors.horizontalCenter: parent.horizontalCenter }
        Caption { text: "لیگت را انتخاب کن و فصل را شروع کن"; weight: Font.Bold; color: Theme.textOnBlue; anchors.horizontalCenter: parent.horizontalCenter }
    }
    MainButton {
        id: button
        caption: "انتخاب لیگ"
        icon: "trophy"
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.margin; bottomMargin: 330 }
    }
}
