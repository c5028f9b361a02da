#include "engine/preferences/FilePreferences.h"

#include "engine/json/Json.h"
#include "engine/log/EngineLog.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QSaveFile>

#include <algorithm>

FilePreferences::FilePreferences(QString path) : path(std::move(path))
{
    Load();
}

void FilePreferences::Load()
{
    QFile file(path);
    if (!file.exists())
        return;
    if (!file.open(QIODevice::ReadOnly))
        return EngineLog::Error("[Preferences] Cannot read " + path + ": " + file.errorString());
    try
    {
        const Json root = ParseJson(file.readAll());
        if (!root.is_object())
            throw std::runtime_error("not an object");
        for (const auto& [key, value] : root.items())
        {
            const QString name = QString::fromStdString(key);
            if (value.is_string())
                SetString(name, value.get<QString>());
            else if (value.is_number_integer())
                SetInt(name, value.get<int>());
            else if (value.is_number_float())
                SetFloat(name, value.get<double>());
            else
                throw std::runtime_error("a value of an unknown kind");
        }
    }
    catch (const std::exception& e)
    {
        values.clear();
        file.close();
        const QString aside = path + QStringLiteral(".damaged");
        QFile::remove(aside);
        QFile::rename(path, aside);
        EngineLog::Warning("[Preferences] The file was damaged and is kept as " + aside + ". Starting with defaults.");
    }
}

bool FilePreferences::Save()
{
    Json root = Json::object();
    std::vector<QString> keys;
    for (const auto& [key, value] : values)
        keys.push_back(key);
    std::ranges::sort(keys); // The same preferences give the same file.
    for (const QString& key : keys)
        std::visit([&](const auto& value) { root[key.toStdString()] = value; }, values.at(key));

    QDir().mkpath(QFileInfo(path).path());
    QSaveFile file(path);
    // The session lies in here. The file is private before its first byte is written.
    const bool written = file.open(QIODevice::WriteOnly) &&
                         file.setPermissions(QFileDevice::ReadOwner | QFileDevice::WriteOwner) &&
                         file.write(QByteArray::fromStdString(root.dump(1))) > 0 && file.commit();
    if (!written)
        EngineLog::Error("[Preferences] Cannot write " + path + ": " + file.errorString());
    return written;
}
