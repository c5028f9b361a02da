import QtQuick
import Engine

// How strong a club is, in its own colour. What lies behind has that colour too, so the number is a light tone of it.
Caption {
    ink: Qt.tint(color, Qt.alpha(Theme.light, 0.62))
    weight: Font.Black
    edged: true
    align: Text.AlignHCenter
}
