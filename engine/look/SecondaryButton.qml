import Engine

GameButton {
}
