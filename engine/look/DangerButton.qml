import Engine

GameButton {
    tone: Theme.danger
    toneDeep: Theme.dangerDeep
    glows: true
}
