import QtQuick
import Engine

// A field for a text of several lines; a long one scrolls.
InputElement {
    id: root
    editor: input
    implicitHeight: 460
    Well { anchors.fill: parent }
    Flat {
        anchors.fill: parent
        radius: Theme.radiusSmall
        color: "transparent"
        edge: 5
        edgeTone: Theme.accent
        opacity: input.activeFocus ? 0.9 : 0
        Behavior on opacity { NumberAnimation { duration: 120 } }
    }
    Caption {
        anchors { left: scroll.left; right: scroll.right; top: scroll.top }
        text: root.placeholder
        color: Theme.textFaint
        visible: input.length === 0 && input.preeditText === ""
    }
    Flickable {
        id: scroll
        anchors { fill: parent; margins: Theme.space }
        clip: true
        contentHeight: input.height
        boundsBehavior: Flickable.StopAtBounds
        TextEdit {
            id: input
            width: scroll.width
            height: Math.max(implicitHeight, scroll.height)
            color: Theme.text
            selectionColor: Theme.pitchLight
            textFormat: TextEdit.PlainText
            wrapMode: TextEdit.Wrap
            horizontalAlignment: TextEdit.AlignLeft
            font { family: Theme.family; pixelSize: Theme.body; weight: Font.Medium }
            onTextChanged: {
                if (length > root.maximumLength)
                    remove(root.maximumLength, length)
                root.text = text
            }
            // The line that is written on stays in sight.
            onCursorRectangleChanged: {
                const line = cursorRectangle
                if (line.y < scroll.contentY)
                    scroll.contentY = line.y
                else if (line.y + line.height > scroll.contentY + scroll.height)
                    scroll.contentY = line.y + line.height - scroll.height
            }
            Connections {
                target: root
                function onTextChanged() { if (input.text !== root.text) input.text = root.text; }
            }
        }
    }
}
