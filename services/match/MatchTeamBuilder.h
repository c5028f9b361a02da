#pragma once

#include "services/cards/OwnedCards.h"
#include "services/cards/PlayerCardService.h"
#include "services/club/ClubService.h"
#include "services/club/KitService.h"
#include "services/formation/FormationService.h"
#include "services/league/MatchRecords.h"
#include "simulation/match/MatchData.h"
#include "simulation/positions/PositionAffinityCalculator.h"

#include <map>
#include <optional>
#include <vector>

/// The user's men in a match, by owned card.
struct MatchLineup
{
    std::vector<int> Xi; // by slot of the formation, 0 where nobody stands
    std::vector<int> Bench;
    int CaptainId = 0; // 0: none
};

/// The user's club as it goes into a match.
struct UserMatchTeam
{
    MatchTeamData Team;
    MatchLineup Lineup;
    std::vector<int> StartXi;
    std::optional<FormationModel> Formation; // missing when it could not be loaded
    std::map<int, int> CatalogByInstance;    // of all owned cards
    std::map<int, int> RankScoreByInstance;  // what a card's rank adds, where the server says so
};

/// Makes the two teams of a fixture: the user's out of his club, the other out of what the server tells of it.
class MatchTeamBuilder
{
public:
    static constexpr int PlaceholderHomeLogoId = 1;
    static constexpr int PlaceholderAwayLogoId = 2;
    static constexpr int PlaceholderAwayKitId = 4;
    static constexpr int OpponentFillerOverallMin = 55;
    static constexpr int OpponentFillerOverallMax = 75;

    struct Services
    {
        ClubService& clubs;
        OwnedCardService& ownedCards;
        PlayerCardService& playerCards;
        FormationService& formations;
        KitService& kits;
        IRestLogger& logger;
    };
    explicit MatchTeamBuilder(Services services) : services(services) {}
    ~MatchTeamBuilder() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// Throws when club or cards cannot be had. Who is missing in the catalogue is played by a placeholder.
    Task<UserMatchTeam> BuildUserTeamAsync(Until token);
    /// The eleven as it stands now, each in his slot.
    Task<std::vector<MatchPlayerData>> BuildXiAsync(UserMatchTeam user, CancellationToken token);
    /// The same seed makes the same men up, where the server names none.
    static MatchTeamData BuildOpponentTeam(const TeamRef& team, int seed);
    /// From 1 to 10.
    static int ToRating10(int overall);

private:
    Task<std::vector<MatchPlayerData>> ResolveSquadAsync(std::vector<int> cards, UserMatchTeam user, Until token);
    Task<MatchPlayerData> ResolveOneAsync(int card, std::optional<int> catalogId, std::optional<int> rankScore,
                                          CancellationToken token);
    void ApplySlotPositions(std::vector<MatchPlayerData>& players,
                            const std::optional<FormationModel>& formation) const;

    Services services;
    PositionAffinityCalculator affinity;
    CancellationSource life;
};
