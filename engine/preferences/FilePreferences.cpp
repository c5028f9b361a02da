/*
 * Keeps the in-memory values in a JSON file, with a second file for the irreplaceable keys. The
 * constructor loads the main file and turns to the second one only if that fails. Save writes the
 * second file first, when its content has changed, and then the main one. Both go through Written,
 * which makes the text, and Write, which replaces a file as a whole.
 */
#include "engine/preferences/FilePreferences.h"

#include "engine/json/Json.h"
#include "engine/log/EngineLog.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QSaveFile>

static QString SecondOf(const QString& path)
{
    return path + QStringLiteral(".second");
}

FilePreferences::FilePreferences(QString path, QStringList irreplaceable)
    : path(std::move(path)), irreplaceable(std::move(irreplaceable))
{
    if (!Load(this->path) && !this->irreplaceable.isEmpty())
        Load(SecondOf(this->path));
}

bool FilePreferences::Load(const QString& from)
{
    // A missing or unreadable file gives false and is left where it is; one that does not parse,
    // or holds an unexpected kind of value, is moved aside.
    QFile file(from);
    if (!file.exists())
        return false;
    if (!file.open(QIODevice::ReadOnly))
    {
        EngineLog::Error("[Preferences] Cannot read " + from + ": " + file.errorString());
        return false;
    }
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
        return true;
    }
    catch (const std::exception& e)
    {
        // Keys read before the fault are dropped too: with {"a": 1, "b": null}, `a` is already
        // stored when `b` throws.
        values.clear();
        file.close();
        const QString aside = from + QStringLiteral(".damaged");
        // QFile::rename does not overwrite, so an earlier damaged copy has to go first.
        QFile::remove(aside);
        QFile::rename(from, aside);
        EngineLog::Warning("[Preferences] The file was damaged and is kept as " + aside + ". Starting with defaults.");
        return false;
    }
}

QByteArray FilePreferences::Written(QStringList keys) const
{
    // The order of an unordered_map is not fixed, and Save compares texts to see whether the
    // second file needs writing.
    keys.sort(); // The same preferences give the same file.
    Json root = Json::object();
    for (const QString& key : keys)
        std::visit([&](const auto& value) { root[key.toStdString()] = value; }, values.at(key));
    return QByteArray::fromStdString(root.dump(1));
}

bool FilePreferences::Write(const QString& to, const QByteArray& text)
{
    // QSaveFile does not create directories, and it puts its temporary file beside the target.
    QDir().mkpath(QFileInfo(to).path());
    QSaveFile file(to);
    // The session lies in here. The file is private before its first byte is written. `commit` alone would put half a
    // file in place when the disk is full.
    const bool written = file.open(QIODevice::WriteOnly) &&
                         file.setPermissions(QFileDevice::ReadOwner | QFileDevice::WriteOwner) &&
                         file.write(text) == text.size() && file.flush() && file.commit();
    if (!written)
        EngineLog::Error("[Preferences] Cannot write " + to + ": " + file.errorString());
    return written;
}

bool FilePreferences::Save()
{
    QStringList keys, secondKeys;
    for (const auto& [key, value] : values)
    {
        keys << key;
        if (irreplaceable.contains(key))
            secondKeys << key;
    }
    const QByteArray second = Written(secondKeys);
    // `secured` starts empty, so the first Save writes the second file. It changes only after a
    // successful write, so a failed one is tried again at the next Save.
    if (!irreplaceable.isEmpty() && secured != second && Write(SecondOf(path), second))
        secured = second;
    return Write(path, Written(keys));
}
