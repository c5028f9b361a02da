#pragma once

#include "assets/sounds/SoundFiles.h"
#include "engine/audio/AudioClip.h"
#include "engine/json/Json.h"
#include "engine/tasks/Task.h"

#include <QString>
#include <QUrl>

#include <optional>

/// Finds what the game is built with by its address:
/// "Page/MainMenu", "Popup/Confirm", "Currency": the template MainMenuPage.qml, ConfirmPopup.qml, Currency.qml;
/// "Transitions/TransitionSettings": the data file of that path in assets/data;
/// "Audio/menu": the sound menu.ogg.
class AssetCatalog
{
public:
    static std::optional<QUrl> FindTemplate(const QString& address);
    /// Nothing when there is none; a damaged file is an error in the log and nothing too.
    static std::optional<Json> LoadData(const QString& address);
    static QString SoundFile(const QString& name) { return ::SoundFile(name); }
    /// Decoded on another thread; null when there is none.
    static Task<AudioClipPointer> LoadClipAsync(QString address);
};
