#pragma once

#include "localserver/core/Procedures.h"
#include "localserver/world/Catalogue.h"

constexpr int maxOwnedCards = 32;
constexpr int benchSeats = 9;
constexpr int optimizePrice = 50; // money, when there is a better line-up

/// Where an owned card stands.
enum class Standing
{
    Starts = 0,
    Bench = 1,
    Outside = 2,
};

/// The places of a formation, in the order of its slots. Refuses an unknown one.
std::vector<Place> SlotsOf(int formationId);

/// One card of the caller's, as it is now.
struct OwnedCard
{
    static OwnedCard Read(Call& call, const Row& row);
    /// Refuses a card that is not the caller's, with the sentence of whoever asks.
    static OwnedCard Find(Call& call, int id, const char* errorKey);
    static std::vector<OwnedCard> AllOf(Call& call);

    int id;
    const CatalogueCard* player;
    bool isNew;
    int rank;
    int xp;
    qint64 staminaFullAtMs;
    int injury;
    qint64 injuryHealsAtMs;
    int contract;
    int suspension;
    bool isRetired;
    Standing standing;
    std::optional<int> slot;
    int sortOrder;
    bool isCaptain;
    Json stats;

    int Bonus() const { return rank - 1; }
    /// What he is worth in a place. Out of position the bonus of his rank is lost too.
    int ScoreIn(Place place) const
    {
        const int lost = PointsLost(player->overall, place, player->places);
        return lost > 0 ? player->overall - lost : player->overall + Bonus();
    }
    int Stamina(qint64 nowMs) const;
    bool IsInjured(qint64 nowMs) const { return injury != 0 && injuryHealsAtMs > nowMs; }
    /// Whether he is worth a place in the eleven. A contract is renewed in a moment, so nobody is left out for want of
    /// one.
    bool MayBePicked(qint64 nowMs) const { return !isRetired && suspension < 1 && !(injury == 2 && IsInjured(nowMs)); }
};

/// What makes a card fit at once, in points of its currency: the same wherever it is offered.
int HealthToHeal(const OwnedCard& card, qint64 nowMs);
int StaminaToRest(const OwnedCard& card, qint64 nowMs);

/// The caller's club as others see it.
struct ClubFace
{
    static ClubFace Of(Call& call);
    QString name;
    QString logoUrl;
    const char* firstColor;
    const char* secondColor;
    int formation;
    int strength; // of its eleven
};

/// Cards are given by other features too: packs, rewards. A new man sits on the bench while there is a seat.
int GiveCard(Call& call, const CatalogueCard& player, std::optional<Standing> standing = {},
             std::optional<int> slot = {});

/// What a match leaves on a card that took part.
struct CardAfterMatch
{
    int id;
    int xp;
    int injury; // 1 minor, 2 severe
    bool isSentOff;
    Json stats; // added to what he has
};
/// For all cards of the caller's: who sat out a ban has one match less to wait. `tires`: stamina is taken too.
void EndMatch(Call& call, const std::vector<CardAfterMatch>& played, bool tires);

/// The catalogue's card as the game reads it.
Json Describe(Call& call, const CatalogueCard& card);
Json DescribeProgress(const OwnedCard& card);
inline QString ImageUrl(const Call& call, const char* category, const QString& name)
{
    return QStringLiteral("%1/images/%2/%3.png").arg(call.address, category, name);
}
