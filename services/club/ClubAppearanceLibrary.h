#pragma once

#include "engine/json/Json.h"

#include <vector>

/// The pictures of kits and logos that the game is built with, by the server's ids. A picture is the path of a
/// resource, as an `ImageElement` takes it.
class ClubAppearanceLibrary
{
public:
    struct Entry
    {
        int Id = 0;
        QString Sprite;
        static constexpr auto Fields() { return FieldList(Field("id", &Entry::Id), Field("sprite", &Entry::Sprite)); }
    };

    std::vector<Entry> kits;
    std::vector<Entry> logos;

    /// Null when there is none.
    QString GetKit(int id) const { return Find(kits, id); }
    QString GetLogo(int id) const { return Find(logos, id); }

    static constexpr auto Fields()
    {
        return FieldList(Field("kits", &ClubAppearanceLibrary::kits), Field("logos", &ClubAppearanceLibrary::logos));
    }

private:
    static QString Find(const std::vector<Entry>& entries, int id)
    {
        for (const Entry& entry : entries)
            if (entry.Id == id)
                return entry.Sprite;
        return {};
    }
};
using ClubAppearanceLibraryPointer = std::shared_ptr<const ClubAppearanceLibrary>;
