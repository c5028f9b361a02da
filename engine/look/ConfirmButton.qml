import Engine

GameButton {
    tone: Theme.pitchLight
    toneDeep: Theme.pitch
    glows: true
}
