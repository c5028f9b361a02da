/*
 * Plays a new club's first steps against a real server: its squad, its line-up, growth, selling
 * cards and the names in the catalogue. The fixture sets the newcomer's wallet and contract, logs
 * in as a guest and offers helpers that ask the server afresh at each call. Most tests try
 * something forbidden first, check the key of the refusal or that nothing changed, and then do the
 * allowed thing and compare the numbers.
 */
#include "engine/log/EnumName.h"
#include "services/cards/PlayerCondition.h"
#include "services/cards/Progression.h"
#include "services/club/SquadSnapshot.h"
#include "services/economy/WalletService.h"
#include "services/formation/FormationService.h"
#include "tests/support/RealRoad.h"

#include <QFile>

#include <gtest/gtest.h>

#include <set>
#include <tuple>

namespace {
struct WorldTest : testing::Test
{
    WorldTest()
    {
        FormationInstaller::InstallBindings(road.container);
        // Set before the login, since these are the gifts of a new account. The tests below count
        // on the 500 tokens and the contract of 30.
        road.Switch("newcomers", {{"wallet", {{"money", 50000}, {"token", 500}}}, {"contract", 30}});
        EXPECT_TRUE(road.Wait(road.Get<RegistrationService>().GuestLoginAsync()).IsSuccess());
    }
    // Value is taken without a check, so a failed read breaks the test here rather than giving an
    // old squad.
    SquadSnapshotPointer Squad() { return road.Wait(road.Get<SquadSnapshotService>().RefreshAsync({})).Value(); }
    PlayerConditionState Condition(int id)
    {
        return road.Wait(road.Get<IPlayerConditionApi>().GetCondition(id, {})).Value();
    }
    qint64 Balance(const char* key)
    {
        EXPECT_TRUE(road.Wait(road.Get<WalletService>().RefreshAsync({})));
        return road.Get<WalletService>().Current()->TryGet(key)->Value;
    }
    FrameLoop frames;
    ServerProcess server{TOLVAR_SERVER};
    RealRoad road{server.Url()};
};
}

TEST_F(WorldTest, ANewClubCanPlayAtOnce)
{
    QElapsedTimer timer;
    // Started after the fixture's login, so only the reading of the squad is timed.
    timer.start();
    const SquadSnapshotPointer squad = Squad();
    const qint64 milliseconds = timer.elapsed();
    ASSERT_TRUE(squad);
    EXPECT_LT(milliseconds, 150 * 4); // Other tests run beside this one; ./bench holds the real bound.
    EXPECT_EQ(squad->OwnedCardCount(), 20);

    const std::vector<SquadMember>& members = squad->Club().Squad;
    QString table = QStringLiteral("A new club's squad (read in %1 ms)\n").arg(milliseconds);
    std::set<int> filled;
    std::map<SquadStatus, int> standing;
    std::map<int, int> copies;
    const FormationModel formation = [&] {
        // The coroutine returns a bool so that road.Wait has a value to hand back. The service is
        // a parameter because it must still be reachable after the co_await.
        road.Wait([](FormationService& service) -> Task<bool> {
            co_await service.EnsureLoadedAsync({});
            co_return true;
        }(road.Get<FormationService>()));
        FormationModel found;
        // The formations are loaded by now, so the callback fills found before it is returned.
        road.Get<FormationService>().BindFormation(*squad->Club().Club.FormationId,
                                                   [&](const FormationModel& model) { found = model; }, {});
        return found;
    }();
    // Stops here if the formation is not whole, because the slots are looked up by index below.
    ASSERT_EQ(formation.Slots.size(), 11u);
    for (const SquadMember& member : members)
    {
        const PlayerCardPointer player = squad->PlayersByInstanceId().at(member.CardId);
        const PlayerConditionState condition = Condition(member.CardId);
        ++standing[member.SquadStatus];
        ++copies[player->Id];
        const std::vector<PositionCode> positions = player->PreferredPositions();
        // Members with a slot must each have one of their own, and the slot must be the player's
        // first position. Eleven filled slots then mean a full team with nobody out of place.
        if (member.SlotIndex)
        {
            EXPECT_TRUE(filled.insert(*member.SlotIndex).second);
            EXPECT_EQ(positions.front(), formation.Slots.at(std::size_t(*member.SlotIndex)).Code);
        }
        table += QStringLiteral("%1  %2  %3  stamina %4  contract %5  %6\n")
                     .arg(member.SquadStatus == SquadStatus::Xi      ? "eleven "
                          : member.SquadStatus == SquadStatus::Bench ? "bench  "
                                                                     : "outside")
                     .arg(EnumName(positions.front()), -2)
                     .arg(player->BaseOverall)
                     .arg(condition.Stamina)
                     .arg(condition.ContractMatchesRemaining)
                     .arg(player->DisplayName);
    }
    EXPECT_EQ(filled.size(), 11u);
    // 11 + 6 + 3 = 20, the number of cards owned.
    EXPECT_EQ(standing, (std::map<SquadStatus, int>{
                            {SquadStatus::Xi, 11}, {SquadStatus::Bench, 6}, {SquadStatus::OutOfSquad, 3}}));
    EXPECT_EQ(copies.size(), 19u); // two are the same man
    QFile file(QStringLiteral(TOLVAR_PICTURES "/new-squad.txt"));
    // QFile doesn't make missing folders, so the path comes before the open. The table is for
    // people to read; no check depends on it.
    QDir().mkpath(QStringLiteral(TOLVAR_PICTURES));
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write(table.toUtf8());
}

TEST_F(WorldTest, ARefusedLineUpLeavesTheOldOneWhole)
{
    // The list is copied out, because the snapshot it comes from is a temporary.
    const auto before = Squad()->Club().Squad;
    std::vector<SetSquadMemberRequest> members(before.begin(), before.end());
    // Two members in one slot, which the server must refuse as a whole. The comparison below then
    // finds every member as it was.
    members[1].SlotIndex = members[0].SlotIndex;
    const auto refused = road.Wait(road.Get<ClubService>().SaveLineupAsync(5, members, {}));
    EXPECT_EQ(refused.Error().Key, "userclub.squad_duplicate_slot");
    const auto after = Squad()->Club().Squad;
    ASSERT_EQ(after.size(), before.size());
    for (std::size_t i = 0; i < after.size(); ++i)
        EXPECT_EQ(std::tuple(after[i].CardId, after[i].SlotIndex, after[i].IsCaptain),
                  std::tuple(before[i].CardId, before[i].SlotIndex, before[i].IsCaptain));

    members = {before.begin(), before.end()};
    // A swap keeps the slots distinct, so this line-up is accepted.
    std::swap(members[1].SlotIndex, members[2].SlotIndex);
    ASSERT_TRUE(road.Wait(road.Get<ClubService>().SaveLineupAsync({}, members, {})).IsSuccess());
    const auto saved = Squad()->Club().Squad;
    // Looked up by card, so the check doesn't depend on the order in which the server returns the
    // squad.
    EXPECT_EQ(std::ranges::find(saved, members[1].CardId, &SquadMember::CardId)->SlotIndex, members[1].SlotIndex);
    // Somebody out of place is worse than the best eleven.
    const auto advice = road.Wait(road.Get<ClubService>().GetLineupRecommendationAsync({})).Value();
    EXPECT_TRUE(advice.HasBetterLineup);
    // Optimizing must bring just the gain that was advised, and afterwards no better line-up may
    // be left.
    EXPECT_EQ(road.Wait(road.Get<ClubService>().OptimizeLineupAsync({})).Value().Gain, advice.Gain);
    EXPECT_FALSE(road.Wait(road.Get<ClubService>().GetLineupRecommendationAsync({})).Value().HasBetterLineup);
}

TEST_F(WorldTest, GrowthCostsWhatTheServerSaysWhateverTheClientWants)
{
    const int id = Squad()->Club().Squad.front().CardId;
    IProgressionApi& progression = road.Get<IProgressionApi>();
    const qint64 money = Balance("money");
    const qint64 tokens = Balance("token");
    const int xp = road.Wait(progression.GetState(id, {})).Value().Xp;
    // Refused before any xp is added, so the 45 below are what makes the step possible.
    EXPECT_EQ(road.Wait(progression.RankUp(id, {})).Error().Key, "progression.insufficient_xp");
    ASSERT_TRUE(road.Wait(progression.AddXp(id, 45, {})).IsSuccess());
    const auto grown = road.Wait(progression.RankUp(id, {})).Value();
    EXPECT_EQ(grown.Rank, 2);
    // The rank took the 45 xp again, so the count is back where it began. The step cost 150 money,
    // and the xp one token each.
    EXPECT_EQ(grown.Xp, xp);
    EXPECT_EQ(Balance("money"), money - 150);
    EXPECT_EQ(Balance("token"), tokens - 45);
    // Tokens are taken only for what fits under the cap.
    EXPECT_EQ(road.Wait(progression.AddXp(id, 900, {})).Value().Xp, 450);
    // With no xp at the start this takes 450 of the 455 tokens left, and not the 900 asked for.
    EXPECT_EQ(Balance("token"), tokens - 45 - (450 - xp));
    EXPECT_EQ(road.Wait(progression.AddXp(id, 1, {})).Error().Key, "progression.xp_at_cap");

    // An advert heals nobody unless the server has seen it watched.
    const auto forAnAdvert =
        road.Wait(road.Get<IPlayerConditionApi>().Recover({id, 1, false, ConditionRecoverSource::Ad}, {}));
    EXPECT_FALSE(forAnAdvert.IsSuccess());
    // Still the 30 given to newcomers: the refused advert changed nothing.
    EXPECT_EQ(Condition(id).ContractMatchesRemaining, 30);
    // Two items add six matches, three each: 30 becomes 36.
    EXPECT_EQ(road.Wait(road.Get<IPlayerConditionApi>().RenewContract({id, 2, ConditionRecoverSource::Item}, {}))
                  .Value()
                  .ContractMatchesRemaining,
              36);
}

TEST_F(WorldTest, NobodySellsHisLastTeamOrTheCardsOfOthers)
{
    std::vector<int> ids;
    for (const SquadMember& member : Squad()->Club().Squad)
        ids.push_back(member.CardId);
    // Out of 20 cards, selling three leaves 17 and is allowed, while selling four would leave 16
    // and is refused.
    const std::vector<int> three(ids.end() - 3, ids.end());
    const std::vector<int> four(ids.end() - 4, ids.end());
    OwnedCardService& cards = road.Get<OwnedCardService>();
    EXPECT_EQ(road.Wait(cards.SellAsync(four, {})).Error().Key, "owned_cards.min_reached");
    // One card named twice can't be sold twice, so the whole sale is refused.
    EXPECT_FALSE(road.Wait(cards.SellAsync({ids[0], ids[0]}, {})).IsSuccess());
    EXPECT_FALSE(road.Wait(cards.SellAsync({999999}, {})).IsSuccess());
    // The three refused sales took no card, not even the valid one that was named twice.
    EXPECT_EQ(Squad()->OwnedCardCount(), 20);
    const qint64 money = Balance("money");
    const SellCardsResponse sold = road.Wait(cards.SellAsync(three, {})).Value();
    EXPECT_EQ(sold.NewOwnedCount, 17);
    EXPECT_EQ(Balance("money"), money + sold.TotalPayout);
}

TEST_F(WorldTest, NoManAndNoClubOfTheCatalogueIsCalledByABadWord)
{
    const ProfanityGuard guard(ProfanityGuard::BuiltInWordList());
    PlayerListFilter filter;
    filter.CollectionId = 1;
    filter.PageSize = 200;
    int seen = 0;
    // Pages count from 1. The loop ends when as many players were seen as the server says there
    // are, or at an empty page, without which a total set too high would keep it going for ever.
    for (filter.Page = 1;; ++filter.Page)
    {
        const auto page = road.Wait(road.Get<IPlayerCardApi>().ListPlayers(filter, {}));
        for (const PlayerCardModel& player : page.Items)
            EXPECT_FALSE(guard.IsProfane(player.DisplayName) || guard.IsProfane(player.ClubName))
                << (player.DisplayName + ", " + player.ClubName).toStdString();
        seen += int(page.Items.size());
        if (page.Items.empty() || seen >= page.Total)
            break;
    }
    // Guards against passing on an empty catalogue. At 200 to a page, more than 500 players need
    // at least three pages, so the turning of pages is tested too.
    EXPECT_GT(seen, 500);
}
