import Engine

GameButton {
    tone: Theme.accent
    toneDeep: Theme.accentDeep
    ink: Theme.accentInk
    glows: true
}
