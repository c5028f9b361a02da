import QtQuick
import Engine

// A text in the game's type. Its size follows its content unless the template gives one.
TextElement {
    id: root

    property int weight: Font.Medium
    property alias align: label.horizontalAlignment
    property alias alignVertically: label.verticalAlignment
    property alias wrap: label.wrapMode
    property alias lines: label.maximumLineCount
    property alias elide: label.elide
    property alias lineHeight: label.lineHeight
    // What is drawn of it.
    property string words: shownText
    // What it is drawn in, where its own colour could not be read on the ground.
    property color ink: color
    // A thin dark edge, for a text that lies on a picture.
    property bool edged: false
    // Shrinks a text that is too long for its place, down to this share of its size.
    property real leastScale: 1

    size: Theme.body
    color: Theme.text
    implicitWidth: Math.ceil(label.implicitWidth)
    implicitHeight: Math.ceil(label.implicitHeight)

    Text {
        id: label
        anchors.fill: parent
        text: root.words
        textFormat: root.hasSizes ? Text.RichText : root.markup ? Text.StyledText : Text.PlainText
        color: root.ink
        // Said aloud, so that the mirrored layout turns it: by itself a number would stand on the other side.
        horizontalAlignment: Text.AlignLeft
        verticalAlignment: Text.AlignVCenter
        elide: Text.ElideRight
        style: root.edged ? Text.Outline : Text.Normal
        styleColor: "#80000000"
        fontSizeMode: root.leastScale < 1 ? Text.HorizontalFit : Text.FixedSize
        minimumPixelSize: root.size * root.leastScale
        font { family: Theme.family; pixelSize: root.size; weight: root.weight }
    }
}
