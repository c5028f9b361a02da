pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Match

// Six rows that share the height they are given.
StatBoardElement {
    id: root
    rows: column
    implicitHeight: 6 * 222
    component Line: StatRow {
        height: root.height / 6
        Flat { width: parent.width; height: 2; opacity: 0.07; anchors.bottom: parent.bottom }
    }
    Column {
        id: column
        anchors.fill: parent
        Line { title: "مالکیت توپ" }
        Line { title: "شوت" }
        Line { title: "دقت پاس" }
        Line { title: "تکل" }
        Line { title: "مهار" }
        StatRow { title: "دقت شوت"; height: root.height / 6 }
    }
}
