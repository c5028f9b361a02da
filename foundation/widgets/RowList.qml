import QtQuick
import Foundation

// A long list that scrolls. `row` is the template of its rows, which are made as they scroll in.
RowListElement {
    id: root
    area: flick
    content: rows
    Flickable {
        id: flick
        anchors.fill: parent
        clip: true
        contentHeight: rows.height
        boundsBehavior: Flickable.DragOverBounds
        Item { id: rows; width: flick.width; height: root.length }
    }
}
