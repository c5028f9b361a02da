#pragma once

#include "localserver/world/Looks.h"
#include "localserver/world/Positions.h"

struct League
{
    int id;
    QString code;
    QString name;
    QString country;
    QString countryShort; // for the flag's picture
    LeagueLook look;
};
struct ProClub
{
    int id;
    QString name;
    int league; // index
    ClubLook look;
};
/// A footballer of this world.
struct CatalogueCard
{
    int id;
    QString name;
    int club; // index
    QString country;
    QString countryShort;
    int age;
    QString birthDate;
    QString side;
    int heightCm;
    int weightKg;
    int overall;
    int attack;
    int defend;
    std::vector<std::pair<QString, int>> positions; // the best first
    std::vector<Place> places;                      // the same as places
    std::vector<int> attributes;
    int Tier() const { return overall >= 80 ? 2 : overall >= 65 ? 1 : 0; }
};

/// Everybody who can be collected. Made from one seed and a few lists of words, the same on every machine; none of
/// these people exists.
class Catalogue
{
public:
    static const Catalogue& Get();
    std::vector<League> leagues;
    std::vector<ProClub> clubs;
    std::vector<CatalogueCard> cards;
    const CatalogueCard* Find(int id) const;

private:
    Catalogue();
};
