import QtQuick
import Engine

InputElement {
    id: root
    property alias align: input.horizontalAlignment
    property alias inputMethodHints: input.inputMethodHints
    property alias validator: input.validator
    property int size: Theme.body
    property string icon
    editor: input
    implicitHeight: 160
    implicitWidth: 900
    opacity: interactable ? 1 : 0.5

    Well { anchors.fill: parent; radius: Theme.radiusSmall }
    Rectangle {
        anchors.fill: parent
        radius: Theme.radiusSmall
        color: "transparent"
        border { width: 5; color: Theme.accent }
        opacity: input.activeFocus ? 0.9 : 0
        Behavior on opacity { NumberAnimation { duration: 120 } }
    }
    Icon {
        id: picture
        visible: root.icon !== ""
        name: root.icon
        size: 64
        tint: Theme.textFaint
        anchors { left: parent.left; leftMargin: Theme.space; verticalCenter: parent.verticalCenter }
    }
    TextInput {
        id: input
        anchors { fill: parent; leftMargin: root.icon ? 132 : Theme.space; rightMargin: Theme.space }
        horizontalAlignment: TextInput.AlignLeft
        verticalAlignment: TextInput.AlignVCenter
        color: Theme.text
        selectionColor: Theme.pitchLight
        enabled: root.interactable
        maximumLength: root.maximumLength
        clip: true
        font { family: Theme.family; pixelSize: root.size; weight: Font.Bold }
        onTextEdited: root.text = text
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
        color: Theme.textFaint
        size: root.size
        visible: input.text === "" && input.preeditText === ""
    }
}
