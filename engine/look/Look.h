#pragma once

class QObject;
class QQmlEngine;

/// Makes the game's fonts and templates known. Once for each QML engine, before its first template.
void PrepareLook(QQmlEngine& engine);

/// Turns the rows and anchors of a template round, down to its last part. For the root of every screen.
void LayOutRightToLeft(QObject* root);
