import QtQuick
import Engine

// A list that scrolls; `row` is the template of its rows.
ListElement {
    id: root
    property alias spacing: rows.spacing
    area: flick
    content: rows
    Flickable {
        id: flick
        anchors.fill: parent
        clip: true
        contentHeight: rows.height
        boundsBehavior: Flickable.DragOverBounds
        Column { id: rows; width: flick.width; spacing: Theme.gap }
    }
}
