import QtQuick
import Engine

InputElement {
    id: root
    property alias align: input.horizontalAlignment
    property alias inputMethodHints: input.inputMethodHints
    property alias validator: input.validator
    property int size: Theme.body
    property string icon
    // A small word in the field that says what it is for, also when it is filled.
    property string caption
    property color ink: Theme.text
    property color faint: Theme.textFaint
    property color ground: Theme.hollow
    property color rim: Theme.accent
    // What was typed has been refused.
    property bool wrong: false
    editor: input
    implicitHeight: 160
    implicitWidth: 900
    opacity: interactable ? 1 : 0.5

    Flat {
        anchors.fill: parent
        radius: Theme.radiusSmall
        color: Qt.alpha(root.ground, root.ground.a * 0.85)
        edge: root.wrong || input.activeFocus ? 7 : 0
        edgeTone: root.wrong ? Theme.danger : root.rim
    }
    Icon {
        id: picture
        visible: root.icon !== ""
        name: root.icon
        size: 64
        tint: root.faint
        anchors { left: parent.left; leftMargin: Theme.space; verticalCenter: parent.verticalCenter }
    }
    Caption {
        id: label
        visible: text !== ""
        text: root.caption
        size: Theme.small
        weight: Font.Bold
        color: root.faint
        anchors { left: input.left; top: parent.top; topMargin: 16 }
    }
    TextInput {
        id: input
        anchors { fill: parent; leftMargin: root.icon ? 132 : Theme.space; rightMargin: Theme.space; topMargin: root.caption ? 62 : 0 }
        horizontalAlignment: TextInput.AlignLeft
        verticalAlignment: TextInput.AlignVCenter
        color: root.ink
        selectionColor: Theme.pitchLight
        enabled: root.interactable
        maximumLength: root.maximumLength
        clip: true
        font { family: Theme.family; pixelSize: root.size; weight: Font.Bold }
        // What was pasted may have several lines.
        onTextEdited: { root.text = text.replace(/\s/g, " "); text = root.text; }
        onAccepted: root.submit()
        Connections {
            target: root
            function onTextChanged() { if (input.text !== root.text) input.text = root.text; }
        }
    }
    Caption {
        anchors.fill: input
        align: input.horizontalAlignment
        text: root.placeholder
        color: Qt.alpha(root.faint, 0.7)
        size: root.size
        visible: input.text === "" && input.preeditText === ""
    }
}
