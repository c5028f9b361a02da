/*
 * Builds both sides of a match. The user's team comes from club, formation, owned cards and kits,
 * with each card resolved into a player and then fitted to its slot; the opponent is filled in
 * from a TeamRef and a seeded random source. A failed club or owned-card load stops the build,
 * while a missing formation or a single unresolved card only leads to placeholders. UserMatchTeam
 * carries the line-up and the lookup tables from one step to the next, so those tables must be
 * filled before any squad is resolved.
 */
#include "services/match/MatchTeamBuilder.h"

#include "engine/random/Random.h"

#include <algorithm>
#include <array>
#include <stdexcept>

namespace {
constexpr std::array AwayPositions{"GK", "RB", "CB", "CB", "LB", "RM", "CM", "CM", "LM", "ST", "ST"};
constexpr std::array BenchPositions{"GK", "CB", "LB", "CM", "RM", "ST", "CB"};
const QString NoPosition = QStringLiteral("—");

template <class T>
std::optional<T> Find(const std::map<int, T>& map, int key)
{
    const auto found = map.find(key);
    return found == map.end() ? std::nullopt : std::optional<T>(found->second);
}

// Fills each gap on its own: an entry without a name keeps its overall but gets a name such as
// "Rovers 3" for index 2, and the position of the template. A random number is drawn only when the
// overall is missing, so a known overall shifts the values of the fillers after it.
MatchPlayerData OpponentPlayerAt(const LineupEntry* entry, int index, const QString& teamName, const char* position,
                                 IRandom& random)
{
    MatchPlayerData player;
    player.Overall = entry && entry->Overall ? *entry->Overall
                                             : random.Range(MatchTeamBuilder::OpponentFillerOverallMin,
                                                            MatchTeamBuilder::OpponentFillerOverallMax + 1);
    const bool isNamed = entry && !entry->Name.isEmpty();
    player.Name = isNamed ? entry->Name : teamName + ' ' + QString::number(index + 1);
    player.Position = isNamed && !entry->Position.isEmpty() ? entry->Position : QString::fromLatin1(position);
    player.BaseOverall = player.Overall;
    player.Rating = MatchTeamBuilder::ToRating10(player.Overall);
    player.IsCaptain = index == 0;
    return player;
}
}

int MatchTeamBuilder::ToRating10(int overall)
{
    // Rounds to the nearest ten: 74 gives 7, 75 gives 8. The clamp lifts anything below 5 to 1 and
    // holds high values at 10.
    return std::clamp((overall + 5) / 10, 1, 10);
}

Task<UserMatchTeam> MatchTeamBuilder::BuildUserTeamAsync(Until token)
{
    const Task<Result<std::vector<OwnedCardModel>>> owning = services.ownedCards.GetOwnedAsync(token);
    const Result<UserClubResponse> club = co_await services.clubs.GetClubAsync(token);
    if (!club.IsSuccess())
    {
        services.logger.Error("[MatchService] Failed to load club (key=" + club.Error().Key + ")");
        throw PlayerCardGameServerApi::ToException(club.Error(), QStringLiteral("userclub_get"));
    }

    UserMatchTeam user;
    std::vector<SquadMember> bench;
    for (const SquadMember& member : club.Value().Squad)
    {
        // The first captain in the squad wins; 0 means that none has been found yet.
        if (member.IsCaptain && user.Lineup.CaptainId == 0)
            user.Lineup.CaptainId = member.CardId;
        if (member.SquadStatus == SquadStatus::Bench)
            bench.push_back(member);
        if (member.SquadStatus != SquadStatus::Xi || member.SlotIndex.value_or(-1) < 0)
            continue;
        // Each stands in his own slot, also behind an empty one.
        const std::size_t slot = std::size_t(*member.SlotIndex);
        // Grows the list with zeros up to the slot. With only slots 0 and 3 taken it reads card,
        // 0, 0, card, so indexes keep matching the formation's slots.
        user.Lineup.Xi.resize(std::max(user.Lineup.Xi.size(), slot + 1));
        user.Lineup.Xi[slot] = member.CardId;
    }
    // The card id breaks ties, which keeps the bench order the same from load to load.
    std::ranges::sort(bench, {}, [](const SquadMember& member) { return std::pair(member.SortOrder, member.CardId); });
    for (const SquadMember& member : bench)
        user.Lineup.Bench.push_back(member.CardId);
    // Must be set before the squads are resolved, since ResolveSquadAsync marks as substitute
    // whoever is missing from it.
    user.StartXi = user.Lineup.Xi;

    const int formationId = club.Value().Club.FormationId.value_or(0);
    const Result<FormationModel> formation = co_await services.formations.GetFormationAsync(formationId, token);
    if (formation.IsSuccess())
        user.Formation = formation.Value();
    else
        services.logger.Warn(QStringLiteral("[MatchService] Formation %1 load failed (key=%2); scorer/roster positions "
                                            "will show placeholders")
                                 .arg(formationId)
                                 .arg(formation.Error().Key));

    const Result<std::vector<OwnedCardModel>> owned = co_await owning;
    if (!owned.IsSuccess())
    {
        services.logger.Error("[MatchService] Failed to load owned cards (key=" + owned.Error().Key + ")");
        throw PlayerCardGameServerApi::ToException(owned.Error(), QStringLiteral("cards_owned_list"));
    }
    for (const OwnedCardModel& card : owned.Value())
    {
        user.CatalogByInstance[card.Id] = card.PlayerCardId;
        if (card.AdditionalActiveScore)
            user.RankScoreByInstance[card.Id] = *card.AdditionalActiveScore;
    }

    // Only the starting eleven is fitted to slots; bench players keep their first preferred
    // position and an overall without any loss.
    user.Team.StartingXI = co_await ResolveSquadAsync(user.Lineup.Xi, user, token);
    ApplySlotPositions(user.Team.StartingXI, user.Formation);
    user.Team.Bench = co_await ResolveSquadAsync(user.Lineup.Bench, user, token);
    // Comes before the selected kit and its colours are read below.
    co_await services.kits.EnsureLoadedAsync(token);

    const QString& name = club.Value().Club.Name;
    user.Team.Name = name.isEmpty() ? QStringLiteral("Home") : name;
    user.Team.LogoId = PlaceholderHomeLogoId;
    user.Team.KitId = services.kits.GetSelectedKitId();
    const KitService::Colors colors = services.kits.GetKitColors(user.Team.KitId);
    user.Team.PrimaryColorHex = colors.Primary;
    user.Team.SecondaryColorHex = colors.Secondary;
    user.Team.FormationId = formationId;
    co_return user;
}

// Resolves the line-up as it stands now. StartXi is left alone, so a man who has come on is still
// marked as a substitute.
Task<std::vector<MatchPlayerData>> MatchTeamBuilder::BuildXiAsync(UserMatchTeam user, CancellationToken token)
{
    std::vector<MatchPlayerData> players = co_await ResolveSquadAsync(user.Lineup.Xi, user, token);
    ApplySlotPositions(players, user.Formation);
    co_return players;
}

Task<std::vector<MatchPlayerData>> MatchTeamBuilder::ResolveSquadAsync(std::vector<int> cards, UserMatchTeam user,
                                                                       Until token)
{
    std::vector<MatchPlayerData> players;
    for (const int card : cards)
    {
        MatchPlayerData player;
        try
        {
            player = co_await ResolveOneAsync(card, Find(user.CatalogByInstance, card),
                                              Find(user.RankScoreByInstance, card), token);
        }
        catch (const Cancelled&)
        {
            // Cancellation has to pass through; the handler below would otherwise turn it into a
            // placeholder player and carry on.
            throw;
        }
        catch (...)
        {
            services.logger.Warn(
                std::current_exception(),
                QStringLiteral("[MatchService] Failed to resolve card %1; using placeholder").arg(card));
            // The placeholder keeps its place in the list, so the players after it stay in their
            // slots. Rating 7 is what ToRating10 gives for 70.
            player.CardId = card;
            player.Name = QStringLiteral("Player %1").arg(players.size() + 1);
            player.Position = NoPosition;
            player.Overall = player.BaseOverall = 70;
            player.Rating = 7;
        }
        // Without the test for 0, each empty slot would count as captain when the squad has none.
        player.IsCaptain = card != 0 && card == user.Lineup.CaptainId;
        player.IsSubstitute = std::ranges::find(user.StartXi, card) == user.StartXi.end();
        players.push_back(player);
    }
    co_return players;
}

Task<MatchPlayerData> MatchTeamBuilder::ResolveOneAsync(int card, std::optional<int> catalogId,
                                                        std::optional<int> rankScore, CancellationToken token)
{
    // The caller catches this and puts a placeholder in the card's place.
    if (!catalogId)
        throw std::runtime_error("instance " + std::to_string(card) + " not among owned cards");
    const PlayerCardPointer shared = co_await services.playerCards.GetPlayerDetailAsync(*catalogId, token);
    // The score of the owned card takes precedence over the one in the catalogue entry.
    const PlayerCardPointer model =
        WithAdditionalActiveScore(shared, rankScore.value_or(shared->AdditionalActiveScore));
    MatchPlayerData player;
    player.CardId = card;
    player.Name = model->DisplayName.isEmpty() ? QStringLiteral("Unknown") : model->DisplayName;
    player.PreferredPositions = services.playerCards.GetPreferredPositions(*model);
    player.Position = player.PreferredPositions.empty() ? NoPosition : NameOf(player.PreferredPositions.front());
    player.BaseOverall = model->BaseOverall;
    player.AdditionalActiveScore = model->AdditionalActiveScore;
    // No slot is known yet, so the loss is 0; ApplySlotPositions works the value out again for the
    // starting eleven.
    player.Overall = affinity.EffectiveOverall(model->BaseOverall, model->AdditionalActiveScore, 0);
    player.Rating = ToRating10(model->BaseOverall);
    player.PhotoUrl = model->PhotoUrl;
    player.BannerAssetId = model->BannerAssetId;
    player.ClubLogoUrl = model->ClubLogoUrl;
    player.FlagUrl = model->FlagUrl;
    player.LeagueLogoUrl = model->LeagueCardLogoUrl();
    co_return player;
}

void MatchTeamBuilder::ApplySlotPositions(std::vector<MatchPlayerData>& players,
                                          const std::optional<FormationModel>& formation) const
{
    // Without a formation the players keep their preferred position and full overall.
    if (!formation)
        return;
    // The shorter list sets the limit: nine players in an eleven-slot formation leave the last two
    // slots unused.
    for (std::size_t slot = 0; slot < std::min(players.size(), formation->Slots.size()); ++slot)
    {
        MatchPlayerData& player = players[slot];
        const PositionCode code = formation->Slots[slot].Code;
        player.Position = NameOf(code);
        // Starts from BaseOverall and not from the present Overall, so applying positions twice
        // does not subtract the loss twice.
        player.Overall = affinity.EffectiveOverall(
            player.BaseOverall, player.AdditionalActiveScore,
            affinity.Evaluate(player.BaseOverall, code, player.PreferredPositions).PointsLoss);
    }
}

MatchTeamData MatchTeamBuilder::BuildOpponentTeam(const TeamRef& team, int seed)
{
    // All draws come from this one source in a fixed order, so the same team and seed give the
    // same opponent.
    SeededRandom random{quint64(seed)};
    MatchTeamData opponent;
    opponent.Name = team.Name.isEmpty() ? QStringLiteral("Opponent") : team.Name;
    opponent.LogoId = PlaceholderAwayLogoId;
    opponent.KitId = PlaceholderAwayKitId;
    opponent.PrimaryColorHex = team.PrimaryColorHex;
    opponent.SecondaryColorHex = team.SecondaryColorHex;
    opponent.FormationId = team.FormationId > 0 ? team.FormationId : 1;
    // A line-up shorter than the template is topped up with fillers, and entries beyond it are
    // ignored.
    for (std::size_t i = 0; i < AwayPositions.size(); ++i)
        opponent.StartingXI.push_back(OpponentPlayerAt(i < team.Lineup.size() ? &team.Lineup[i] : nullptr, int(i),
                                                       opponent.Name, AwayPositions[i], random));
    // Numbering goes on after the eleven, so the bench is named from 12 to 18 and none of it
    // becomes captain, which is kept for index 0.
    for (std::size_t i = 0; i < BenchPositions.size(); ++i)
        opponent.Bench.push_back(
            OpponentPlayerAt(nullptr, int(AwayPositions.size() + i), opponent.Name, BenchPositions[i], random));
    return opponent;
}
