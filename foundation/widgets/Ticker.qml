import QtQuick
import Engine
import Foundation

// A number that counts to its next value.
NumberTicker {
    id: root
    property alias size: number.size
    property alias weight: number.weight
    property alias color: number.color
    label: number
    implicitWidth: number.implicitWidth
    implicitHeight: number.implicitHeight
    Caption { id: number; anchors.centerIn: parent; weight: Font.Black }
}
