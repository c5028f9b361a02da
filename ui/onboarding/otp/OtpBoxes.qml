pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Onboarding

OtpInputGroup {
    id: root
    masterInput: master
    property bool wrong: false
    implicitHeight: 330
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
        spacing: 44
        anchors.horizontalCenter: parent.horizontalCenter
        Repeater {
            model: 4
            // Each like a flap of a scoreboard.
            Item {
                id: box
                required property int index
                readonly property bool next: root.code.length === index && hidden.activeFocus
                width: 290
                height: 310
                Glow { visible: box.next; radius: Theme.radius; color: Theme.accent; strength: 0.7; spread: 40; drop: 0 }
                Flat {
                    anchors.fill: parent
                    radius: Theme.radius
                    color: Theme.hollow
                    edge: box.next || root.wrong ? 8 : 4
                    edgeTone: root.wrong ? Theme.danger : box.next ? Theme.accent : Theme.row
                }
                Caption { anchors.centerIn: parent; text: root.code.charAt(box.index); size: 210; weight: Font.Black; color: Theme.gold }
                Flat { width: parent.width - 8; height: 4; anchors.centerIn: parent; color: Theme.shade; opacity: 0.55 }
                Flat {
                    visible: box.next
                    width: 8
                    height: 150
                    radius: 4
                    color: Theme.accent
                    anchors.centerIn: parent
                    SequentialAnimation on opacity {
                        running: box.next && box.visible
                        loops: Animation.Infinite
                        PauseAnimation { duration: 500 }
                        PropertyAction { value: 0 }
                        PauseAnimation { duration: 400 }
                        PropertyAction { value: 1 }
                    }
                }
            }
        }
    }
}
