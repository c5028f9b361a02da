#pragma once

#include <QString>

/// What remote pictures are sorted by: folders of the image cache, and the server's names for them.
namespace AssetCategories {
inline const QString Kits = QStringLiteral("kits");
inline const QString Logos = QStringLiteral("logos");
inline const QString ClubLogos = QStringLiteral("clubLogos");
inline const QString LeagueLogos = QStringLiteral("leagueLogos");
inline const QString CountryFlags = QStringLiteral("countryFlags");
inline const QString Banners = QStringLiteral("banners");
inline const QString ShopProducts = QStringLiteral("shopProducts");
inline const QString PlayerPhotos = QStringLiteral("playerPhotos");
}
