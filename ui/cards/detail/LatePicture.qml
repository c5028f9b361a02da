import Engine

// A large picture that is first drawn when it is first seen: what nobody looks at must not hold up the popup.
ImageElement {
    required property string picture
    onVisibleChanged: if (visible) source = picture
}
