import QtQuick
import Engine
import Screens.Common

SettingsButton {
    button: gear
    implicitWidth: gear.implicitWidth
    implicitHeight: gear.implicitHeight
    IconButton { id: gear; symbol: "settings" }
}
