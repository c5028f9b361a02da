#pragma once

class QQmlEngine;

/// Makes the game's fonts and templates known. Once for each QML engine, before its first template.
void PrepareLook(QQmlEngine& engine);
