/*
 * Resolves addresses to the game's assets. Templates come from an index of QML file names that is
 * built on first use and then kept, data files are read and parsed again on each call, and clips
 * are looked for at once but loaded in the background.
 */
#include "engine/assets/AssetCatalog.h"

#include "engine/log/EngineLog.h"
#include "engine/tasks/Background.h"

#include <QDirIterator>
#include <QFile>

#include <map>

namespace {
/// All templates by their file's name, from every module.
const std::map<QString, QUrl>& Templates()
{
    static const std::map<QString, QUrl> templates = [] {
        std::map<QString, QUrl> found;
        for (const char* module : {":/Engine", ":/Foundation", ":/Screens", ":/Simulation"})
        {
            QDirIterator files(QString::fromLatin1(module), {QStringLiteral("*.qml")}, QDir::Files,
                               QDirIterator::Subdirectories);
            while (files.hasNext())
            {
                const QString path = files.next();
                // emplace keeps the entry that is already there, so of two templates with the same
                // file name the one from the module listed earlier wins.
                found.emplace(files.fileInfo().completeBaseName(), QUrl("qrc" + path));
            }
        }
        return found;
    }();
    return templates;
}
}

std::optional<QUrl> AssetCatalog::FindTemplate(const QString& address)
{
    // "Page/MainMenu" splits into the kind "Page" and the name "MainMenu", so MainMenuPage is
    // tried before MainMenu. "Currency" has no slash, which leaves the kind empty and makes both
    // candidates the same.
    const QString kind = address.section('/', 0, -2);
    const QString name = address.section('/', -1);
    for (const QString& candidate : {name + kind, name})
        if (const auto found = Templates().find(candidate); found != Templates().end())
            return found->second;
    return {};
}

std::optional<Json> AssetCatalog::LoadData(const QString& address)
{
    QFile file(":/data/" + address + ".json");
    if (!file.open(QIODevice::ReadOnly))
        return {};
    try
    {
        return ParseJson(file.readAll());
    }
    catch (const std::exception& e)
    {
        EngineLog::Error("[Assets] " + address + " is damaged: " + QString::fromUtf8(e.what()));
        return {};
    }
}

Task<AudioClipPointer> AssetCatalog::LoadClipAsync(QString address)
{
    const QString path = SoundFile(address.section('/', -1));
    // A missing file gives a finished task holding null, and no background work is started.
    if (!QFile::exists(path))
        return Done(AudioClipPointer());
    return RunInBackground([path] { return AudioClip::Load(path); });
}
