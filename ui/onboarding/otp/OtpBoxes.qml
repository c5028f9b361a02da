pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Onboarding

OtpInputGroup {
    id: root
    masterInput: master
    implicitHeight: 260
    implicitWidth: boxes.width

    InputElement {
        id: master
        editor: hidden
        width: 1
        height: 1
        opacity: 0
        TextInput {
            id: hidden
            inputMethodHints: Qt.ImhDigitsOnly
            enabled: master.interactable
            maximumLength: master.maximumLength
            onTextEdited: master.text = text
            Connections {
                target: master
                function onTextChanged() { if (hidden.text !== master.text) hidden.text = master.text; }
            }
        }
    }
    Row {
        id: boxes
        // A code is read from left to right, also in Persian.
        layoutDirection: Qt.LeftToRight
        LayoutMirroring.enabled: false
        spacing: Theme.space
        anchors.horizontalCenter: parent.horizontalCenter
        Repeater {
            model: 4
            Well {
                id: box
                required property int index
                readonly property bool next: root.code.length === index && hidden.activeFocus
                width: 210
                height: 250
                radius: Theme.radius
                Rectangle {
                    anchors.fill: parent
                    radius: Theme.radius
                    color: "transparent"
                    border { width: 6; color: box.next ? Theme.accent : Theme.surfaceHigh }
                }
                Caption {
                    anchors.centerIn: parent
                    text: root.code.charAt(box.index)
                    size: Theme.hero
                    weight: Font.Black
                }
            }
        }
    }
}
